/*
 * Checks the helpers that turn amounts, durations, dates, digests and contact details into text
 * and back. They are static, and what SetupMultipliersFromString, SetupNumbersFromString and
 * VNGC.InternalInit set lasts beyond the call, so the order of lines inside those tests matters. A
 * Context lives as long as each test and is disposed after it.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class TextTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The suffix is chosen before rounding, so 999999 is 999.999 thousand and becomes 1000k, not
    /// 1M. Past the last suffix the number itself grows: 5e78 is five million YYY.
    /// </summary>
    [Theory]
    [InlineData(5, "5")]
    [InlineData(999.5, "999.5")]
    [InlineData(-999, "-999")]
    [InlineData(-5000, "-5k")]
    [InlineData(1234567, "1.23M")]
    [InlineData(999999, "1000k")]
    [InlineData(1e9, "1G")]
    [InlineData(5e78, "5000000YYY")]
    public void Amounts_are_short(double amount, string text) => Assert.Equal(text, AmountUtils.ToPrettyString(amount));

    /// <summary>
    /// 1500 is exactly 1.5k, but 1421 would turn into 1.42k and lose 1, so it is written out.
    /// </summary>
    [Theory]
    [InlineData(1500, "1.5k")]
    [InlineData(1421, "1421")]
    [InlineData(999, "999")]
    public void A_price_is_short_only_where_nothing_is_lost(double amount, string text) =>
        Assert.Equal(text, AmountUtils.ToExactString(amount));

    /// <summary>
    /// The first entry belongs to amounts too small for a suffix. An empty setting is ignored, so
    /// 5e12 has B as its largest unit and reads 5000B. A single entry leaves nothing to divide by
    /// and follows the whole number.
    /// </summary>
    [Fact]
    public void Amounts_take_the_suffixes_of_the_language()
    {
        AmountUtils.SetupMultipliersFromString("|K|M|B");
        AmountUtils.SetupMultipliersFromString("");
        Assert.Equal("5000B", AmountUtils.ToPrettyString(5e12));
        Assert.Equal("5T", AmountUtils.ToPrettyString(5e12, useDefaultMultipliers: true));
        Assert.Equal("x1.5K", AmountUtils.ToPrettyString(new PInt(1500), format: "x{0}{1}"));
        AmountUtils.SetupMultipliersFromString("!");
        Assert.Equal("1500!", AmountUtils.ToPrettyString(1500.9f, truncate: true));
    }

    /// <summary>
    /// The first three parts are the decimal mark, the group separator and the amount from which
    /// numbers are shortened. Groups start at five digits: 1999 stays whole, 12345 becomes 12_345.
    /// A text without such parts, like NUMBERS, changes nothing.
    /// </summary>
    [Fact]
    public void Amounts_take_the_habits_of_the_language()
    {
        AmountUtils.SetupMultipliersFromString("| тыс.| млн");
        AmountUtils.SetupNumbersFromString(",|_|100000");
        AmountUtils.SetupNumbersFromString("NUMBERS");
        double[] amounts = [999.5, 1999, 12345, 99999, 123456, 1500000];
        Assert.Equal(
            ["999,5", "1999", "12_345", "99_999", "123,46 тыс.", "1,5 млн"],
            amounts.Select(amount => AmountUtils.ToPrettyString(amount))
        );
        Assert.Equal("x12_345", AmountUtils.ToPrettyString(12345, format: "x{0}{1}"));
        // Rounds down to what the short form can show: 12345.6 is written out and loses its
        // fraction, while 123456 is shown in thousands with two decimals and becomes 123450.
        Assert.Equal((12345, 123450), (AmountUtils.RoundDown(12345.6), AmountUtils.RoundDown(123456)));
        Assert.Equal("123_456", AmountUtils.ToExactString(123456));
        Assert.Equal("1,25", AmountUtils.ToPlainString(1.25));
        Assert.Equal("5 %", AmountUtils.ToPercentString("5", "{0} %"));
        // The further parts are patterns for percent, times and place. Once set, the language's
        // pattern wins over the one passed in.
        AmountUtils.SetupNumbersFromString(".||1000|{0}%|×{0}|№{0}");
        Assert.Equal(
            ("5%", "×2", "№3"),
            (AmountUtils.ToPercentString("5", "{0} %"), AmountUtils.ToTimesString("2"), AmountUtils.ToPlaceString("3"))
        );
    }

    /// <summary>
    /// 90061 seconds are 25 hours, 1 minute and 1 second: hours run past 24 instead of turning into
    /// days, and MMSS drops the hours. Fractions are cut, except just below a full second, so 59.6
    /// is 59 but 59.9996 is a minute. Flexible forms leave out zero days and keep {0} and {1} for
    /// the caller to fill.
    /// </summary>
    public static TheoryData<string, string> Durations =>
        new()
        {
            { DateUtils.SecondsToHHMMSS(90061), "25:01:01" },
            { DateUtils.SecondsToHHMMSS(360000), "100:00:00" },
            { DateUtils.SecondsToHHMM(90061), "25:01" },
            { DateUtils.SecondsToMMSS(3725), "02:05" },
            { DateUtils.BuildHHMMSS(-1), "00:00:00" },
            // a clock that shows the last second of all, and a server whose answer took ten more
            { $"{DateUtils.GetDayStartTimestamp(253402300809)}", "253402214400" },
            { DateUtils.BuildHHMMSS(59.6f), "00:00:59" },
            { DateUtils.BuildHHMMSS(59.9996f), "00:01:00" },
            { DateUtils.BuildDDHHMMSSWithDaysPlaceholderFlexible(93784), "1{0} 02:03:04" },
            { DateUtils.BuildDDHHMMSSWithDaysPlaceholderFlexible(3600), "01:00:00" },
            { DateUtils.BuildDDHHWithPlaceholderFlexible(93784), "1{0} 02{1}" },
        };

    [Theory]
    [MemberData(nameof(Durations))]
    public void Durations_read_like_a_clock(string text, string expected) => Assert.Equal(expected, text);

    /// <summary>
    /// A unit is used only once it is full, and the rest is dropped: 86399 seconds are 23 hours. 30
    /// days are still days, and 365 days are still 12 months. Less than a minute, or a negative
    /// span, is JUST_NOW.
    /// </summary>
    [Theory]
    [InlineData(366 * 86400, "PLURAL_YEARS", 1)]
    [InlineData(365 * 86400, "PLURAL_MONTH", 12)]
    [InlineData(30 * 86400, "PLURAL_DAYS", 30)]
    [InlineData(86399, "PLURAL_HOURS", 23)]
    [InlineData(60, "PLURAL_MINUTES", 1)]
    [InlineData(59, "JUST_NOW", 0)]
    [InlineData(-90000, "JUST_NOW", 0)]
    [InlineData(1_000_000_000_000_000, "PLURAL_YEARS", 28538)]
    public void A_span_is_told_in_its_largest_unit(long seconds, string key, long count) =>
        Assert.Equal($"{key} {count}", DateUtils.SecondsToTimedMessage(seconds).ToDebugString());

    /// <summary>
    /// Days are the largest unit here, so 400 days stay 400, and seconds are told instead of
    /// JUST_NOW.
    /// </summary>
    [Theory]
    [InlineData(400 * 86400, "FOR_PLURAL_DAYS 400")]
    [InlineData(3599.9996, "FOR_PLURAL_HOURS 1")]
    [InlineData(61, "FOR_PLURAL_MINUTES 1")]
    [InlineData(59.5, "FOR_PLURAL_SECONDS 59")]
    public void After_a_preposition_it_knows_no_months(double seconds, string message) =>
        Assert.Equal(message, DateUtils.SecondsToTimedMessageWithPrefix(seconds).ToDebugString());

    [Fact]
    public void Days_begin_at_midnight_utc()
    {
        Assert.Equal(0, DateUtils.GetDayStartTimestamp(86399));
        Assert.Equal(86400, DateUtils.GetDayStartTimestamp(86400));
        // AddDays first goes back to the start of the day, so 5 becomes 0 before one day is taken
        // off.
        Assert.Equal(-86400, DateUtils.AddDays(5, -1));
        Assert.Equal(0, DateUtils.GetDaysCount(0, 86399));
        Assert.Equal(-1, DateUtils.GetDaysCount(86400, 0));
        Assert.Equal(1234567890, DateUtils.UnixTimestamp(DateUtils.FromUnixTimestamp(1234567890)));
    }

    /// <summary>
    /// Moments out of range are moved to its edge instead of throwing: the far future lands in
    /// 2106, the far past in 1970.
    /// </summary>
    [Theory]
    [InlineData(1234567890, 2009)]
    [InlineData(9_000_000_000_000_000, 2106)]
    [InlineData(long.MinValue, 1970)]
    public void A_server_may_name_any_moment(long timestamp, int year) =>
        Assert.Equal(year, DateUtils.LocalTime(timestamp).Year);

    [Fact]
    public void Digests_match_what_servers_compute()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", Security.GetMD5Hash("", MD5Format.Lower));
        Assert.Equal("D41D8CD98F00B204E9800998ECF8427E", Security.GetMD5Hash("", MD5Format.Standard));
        Assert.Matches("^[0-9a-f]{6}$", Security.GetRandKey());
        // The text is encoded as UTF-8 first: three letters of two bytes each give eight
        // characters.
        Assert.Equal("0JbRg9C6", Security.ToBase64("Жук"));
        Assert.Equal("Жук", Security.FromBase64("0JbRg9C6"));
        // The signature is the first argument, a dash and the digest of that argument, the key and
        // the digest of the data joined together. The data is empty here, so the inner digest is
        // the one asserted above.
        Assert.Equal(
            "ab-" + Security.GetMD5Hash("abkeyd41d8cd98f00b204e9800998ecf8427e", MD5Format.Lower),
            Security.GetMD5Hash("ab", "key", [])
        );
    }

    [Fact]
    public void People_s_words_and_numbers_are_read_with_patience()
    {
        Assert.Equal("Second wave", "sEcond WAVE".ToUpperFirst());
        // Nine characters hold "one two", but "three four" has ten and is broken; the blanks at a
        // break disappear.
        Assert.Equal("one two\nthree\nfour", "one two  three four".Wrap(9));
        Assert.Equal((1.5f, 1.5f, 0, 0), Both("1.5", "1,5", "word", null));
        // The alpha value is the last byte, not the first.
        Assert.Equal(new(1, 0, 0, 128 / 255f), ColorUtils.FromHex(0xFF000080));
        Assert.Equal("#FF000080".ToColor(), "FF0000".ToColor().WithAlpha(128 / 255f));

        static (float, float, float, float) Both(string? a, string? b, string? c, string? d) =>
            (
                ParseExtensions.FloatParse(a),
                ParseExtensions.FloatParse(b),
                ParseExtensions.FloatParse(c),
                ParseExtensions.FloatParse(d)
            );
    }

    [Fact]
    public void A_letter_to_support_tells_where_it_comes_from()
    {
        var lines = EmailUtils.GenerateSupportEmailMessage("p1", "0.1.0").Split('\n');
        Assert.Equal(8, lines.Length);
        Assert.Equal(("PlayerID: p1", "Config version: 0.1.0"), (lines[0], lines[4]));
        Assert.Matches(@"^GameVersion: [\d.]+\(\d+\)$", lines[1]);
        Assert.Equal(["", "", ""], lines[5..]);
    }

    /// <summary>
    /// A slash at the end of the address is not doubled, and the id is escaped so that its &amp;
    /// and = cannot start another parameter. An empty id, an empty address or one without https
    /// gives null.
    /// </summary>
    [Theory]
    [InlineData("https://store.test/", "a&b=c", "https://store.test/store/apps/dev?id=a%26b%3Dc")]
    [InlineData("https://store.test", "", null)]
    [InlineData("", "7", null)]
    [InlineData("http://store.test", "7", null)]
    public void A_page_of_the_store_needs_its_address_and_an_id(string store, string id, string? page)
    {
        VNGC.InternalInit(new(), new() { StoreAddress = store });
        Assert.Equal(page, NativeUtils.StorePage("dev", id));
    }

    [Fact]
    public void Only_pages_and_letters_open_and_links_are_shared_by_copying()
    {
        Assert.False(NativeUtils.OpenUrl("file:///etc/passwd"));
        Assert.False(NativeUtils.OpenUrl(null));
        NativeUtils.ShareUrl("https://join.test", "Join us");
        // Looked at before the letter is sent, because the letter goes to the same clipboard.
        Assert.Equal("Join us https://join.test", Input.Clipboard);
        // False means that no mail program was opened; the letter is then left on the clipboard
        // with its recipient and subject on top.
        Assert.False(EmailUtils.SendMailByUrl("7", "1.2", "help@play.test", "Help & hints"));
        Assert.StartsWith("help@play.test\n\nHelp & hints\n\nPlayerID: 7\n", Input.Clipboard);
        Assert.Equal("US", NativeUtils.GetLocaleRegion());
    }
}
