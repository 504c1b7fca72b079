/*
 * Settles whether a player has to agree to the privacy terms, and keeps his id in Prefs once that
 * is settled. CheckForGDPR compares the kept id, finds a country and opens the alert only where
 * that country is in the list of CoreDefaults. Ask closes the alert through SignUp, which tells
 * TRZA and remembers the player, or through Agree, which succeeds at once and remembers nothing.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.GDPR;

/// <summary>Finds out where the player is and asks him in the game's own words, once for each player.</summary>
sealed class DefaultGDPRModule(GDPRFeatureConfig config, IFeatureStorage features, string playerId) : GDPRModule
{
    const string GdprShowedKey = "VNGC_GDPR_SHOWED";

    public override async Task CheckForGDPR()
    {
        if (playerId.Length > 0 && Prefs.Get(GdprShowedKey, "") == playerId)
            return;
        var country = await CountryRequest.GetCountry();
        // With WorkWithoutInternet a single failed request is enough and the computer's region is
        // used below; without it the loop ends only when a country arrives.
        while (!country.Success && !config.WorkWithoutInternet)
        {
            Logger.Exception($"ErrorAlert. CheckForGDPR. code:{country.ErrorCode} message:{country.ErrorMessage}");
            await features.Alerts().AskToRetry();
            country = await CountryRequest.GetCountry();
        }
        if (!IsListed(country.Result ?? NativeUtils.GetLocaleRegion()))
        {
            // A region taken from the computer is only a guess, so it is not remembered and the
            // next start looks again.
            if (country.Success)
                Remember();
            return;
        }
        // without a player or a server there is nobody to tell, so the next start asks again
        var canTell = country.Success && playerId.Length > 0 && features.TRZA()?.NoInternetConnection != true;
        await Ask(canTell ? () => SignUp(country.Result.Needed()) : Agree);
    }

    Task Ask(Func<Task<AsyncResult>> signUp) =>
        features
            .Alerts()
            .Ask(agreed => new GDPRAlert(async () =>
            {
                var result = await signUp();
                // The alert gets the result either way, but the waiting Ask is released only by a
                // success.
                if (result.Success)
                    agreed();
                return result;
            }));

    async Task<AsyncResult> SignUp(string country)
    {
        var result = await features.Need<TRZAFeature>().SignUpPrivacyPolicy(playerId, country);
        if (result.Success)
            Remember();
        return new(result.ErrorCode, result.ErrorMessage);
    }

    static Task<AsyncResult> Agree() => Task.FromResult(default(AsyncResult));

    void Remember()
    {
        Prefs.Set(GdprShowedKey, playerId);
        Prefs.Save();
    }

    bool IsListed(string country) =>
        features.CoreDefaults()?.Params.Countries.Contains(country, StringComparer.OrdinalIgnoreCase) == true;
}
