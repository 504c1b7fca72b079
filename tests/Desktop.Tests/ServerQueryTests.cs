/*
 * Checks how a server query verifies signatures and reads its values. A signature is an MD5 hash
 * over joined words, so the order of the words decides which check accepts it.
 */
using Vendral.GameCore.Core;
using Vendral.Server;

namespace Vendral.Desktop.Tests;

public sealed class ServerQueryTests
{
    [Theory]
    [InlineData("random text secret", true, false, false)]
    [InlineData("text random secret", false, true, false)]
    [InlineData("text random player secret", false, false, true)]
    [InlineData("random text guess", false, false, false)]
    public void A_signature_holds_only_in_its_own_order(string order, bool game, bool textFirst, bool withPlayer)
    {
        // With the spaces taken out, the first row hashes "randomtextsecret".
        var query = new Query(
            $"rand_key=random&key={Security.GetMD5Hash(order.Replace(" ", ""), MD5Format.Lower)}",
            "secret"
        );

        Assert.Equal(game, Passes(() => query.CheckKey("text")));
        Assert.Equal(textFirst, Passes(() => query.CheckKeyTextFirst("text")));
        Assert.Equal(withPlayer, Passes(() => query.CheckKeyTextFirst("text", "player")));

        static bool Passes(Action check) => Record.Exception(check) == null;
    }

    [Fact]
    public void Lists_and_fractions_are_read_and_what_is_no_number_is_refused()
    {
        var query = new Query("ids%5B1%5D=b+c&ids%5B0%5D=a&score=1&score=2.5&luck=NaN", "");

        // The keys decode to ids[1] and ids[0], so the list follows the index and not the order of
        // arrival, and the plus becomes a space.
        Assert.Equal(["a", "b c"], query.List("ids"));
        // Of two values under one name, the later counts.
        Assert.Equal(2.5, query.Decimal("score"));
        Assert.Throws<RefusedException>(() => query.Decimal("luck"));
    }
}
