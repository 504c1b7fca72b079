namespace Vendral.GameCore.Features.Store;

/// <summary>The purchase that was begun last. It outlasts the program, so that a late delivery knows what it is for.</summary>
sealed record ShopItemInQueue(int Id, string Iap, string AdditionalInfo)
{
    const string IdKey = "item_in_queue_id";
    const string IapKey = "item_in_queue_iap";
    const string AdditionalInfoKey = "item_in_queue_additional_info";

    public static ShopItemInQueue None => new(-1, "", "");

    public static ShopItemInQueue Current
    {
        get => new(Prefs.Get(IdKey, -1), Prefs.Get(IapKey, ""), Prefs.Get(AdditionalInfoKey, ""));
        set
        {
            Prefs.Set(IdKey, value.Id);
            Prefs.Set(IapKey, value.Iap);
            Prefs.Set(AdditionalInfoKey, value.AdditionalInfo);
            Prefs.Save();
        }
    }
}
