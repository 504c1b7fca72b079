using Vendral.Game.Pools;

namespace Vendral.Toolkit.AssetPools;

/// <summary>For instances that are not shared: they come back.</summary>
public static class PoolContainerExtensions
{
    extension(PoolContainer container)
    {
        public bool HasPool(string assetGuid) => container.Pools.Any(pool => pool.AssetGuid == assetGuid);

        /// <summary>A refusal is only logged.</summary>
        public void Return<T>(string assetGuid, T instance)
            where T : class
        {
            try
            {
                container.TryGetPool<T>(assetGuid)?.Return(instance);
            }
            catch (InvalidOperationException e)
            {
                DebugUtils.ErrorMsg(container, e.Message);
            }
        }
    }
}
