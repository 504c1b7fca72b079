/*
 * Checks network requests against message handlers that answer inside the process, so no test
 * needs a real server. A typical test sets up the shared server field, starts a request and awaits
 * its task; the callbacks Succeeded and Failed, or told.Add for downloads, write the outcome into
 * told, and the test compares that list. Comparing the whole list also proves that a request
 * reported once and not through both callbacks. Network.Handler is static, so the constructor
 * installs the server before a test body runs, and the stalling test puts its own handler in its
 * place.
 */
using System.Net;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class NetworkTests : IDisposable
{
    const string Address = "https://server.test/do";

    readonly Context game = new();
    readonly Server server = new();
    readonly List<string> told = [];

    public NetworkTests()
    {
        Network.Handler = server;
        Log.Written += _ => { };
    }

    public void Dispose() => game.Dispose();

    /// <summary>Answers inside the program and keeps what it was asked.</summary>
    sealed class Server : HttpMessageHandler
    {
        public HttpStatusCode Status = HttpStatusCode.OK;
        /// <summary>
        /// Null makes SendAsync throw HttpRequestException, but only after Asked and Body are
        /// recorded; other text goes back as the body together with Status.
        /// </summary>
        public string? Answer = """{"response":{}}""";
        /// <summary>
        /// Thrown after Times is counted but before Asked and Body change, so those two still
        /// describe an earlier request.
        /// </summary>
        public Exception? Breakdown;
        public string Asked = "";
        public string Body = "";
        /// <summary>
        /// Counts attempts that reached the handler, failed ones included, but not one whose token
        /// was already cancelled. It is not reset here, so a test that counts per command sets it
        /// back to 0.
        /// </summary>
        public int Times;

        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken token
        )
        {
            token.ThrowIfCancellationRequested();
            Times++;
            if (Breakdown != null)
                throw Breakdown;
            // The text of the headers ends in a line break, and without headers a blank is left
            // over; Trim removes both so that the whole text can be compared. Content headers are
            // not part of request.Headers.
            Asked = $"{request.Method} {request.RequestUri} {request.Headers}".Trim();
            Body = request.Content == null ? "" : await request.Content.ReadAsStringAsync(token);
            return Answer == null
                ? throw new HttpRequestException("no way")
                : new(Status) { Content = new StringContent(Answer) };
        }
    }

    /// <summary>Begins an answer that never ends.</summary>
    sealed class Stammerer : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken token
        )
        {
            // The writer is never completed, so after the first 100 bytes a reader gets neither
            // more data nor an end of the stream.
            var line = new System.IO.Pipelines.Pipe();
            await line.Writer.WriteAsync(new byte[100], token);
            return new() { Content = new StreamContent(line.Reader.AsStream()) };
        }
    }

    /// <summary>
    /// The handler sends 100 bytes and falls silent. With a limit of 100 they fit, and the silence
    /// of 0.05 seconds ends the download. With 99 they are one too many, and the silence limit is
    /// raised to 60 seconds so that only the size can end it within the 30 seconds the test waits.
    /// RequestTimeout, at 600, is out of reach in both cases.
    /// </summary>
    [Theory]
    [InlineData(100, "0 Request timeout")]
    [InlineData(99, "0 The answer is too long.")]
    public void A_download_that_stalls_or_swells_ends_long_before_its_time_is_up(int mostBytes, string failure)
    {
        Network.Handler = new Stammerer();
        var download = new NetworkFileRequest("{0}.tmp", Address, told.Add, Failed)
        {
            RequestTimeout = 600,
            MostSilence = TimeSpan.FromSeconds(mostBytes < 100 ? 60 : .05),
            MostBytes = mostBytes,
        }.Start();

        // The test is not async, so it runs the frames by hand between looks at the task.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    Loop.Frame();
                    return download.IsCompleted;
                },
                TimeSpan.FromSeconds(30)
            )
        );
        Assert.Equal([failure], told);
    }

    /// <summary>
    /// After BeginStart, first.test answers and second.test is silent. From then on first.test is
    /// still asked, because it has answered before, while third.test gets a timeout at once
    /// although the server would answer by now. The second BeginStart forgets the silence, so
    /// third.test is heard.
    /// </summary>
    [Fact]
    public async Task During_a_start_the_first_silence_speaks_for_all_who_have_not_answered_yet()
    {
        Network.BeginStart();
        await Ask("https://first.test");
        server.Breakdown = new OperationCanceledException();
        await Ask("https://second.test");
        server.Breakdown = null;
        await Ask("https://first.test");
        await Ask("https://third.test");
        Network.BeginStart();
        await Ask("https://third.test");
        Assert.Equal(["{}", "0 Request timeout", "{}", "0 Request timeout", "{}"], told);

        Task Ask(string address) => new NetworkApiRequest(address, null, Succeeded, Failed).Start();
    }

    void Succeeded(JsonNode response) => told.Add(response.ToJsonString());

    void Failed(long code, string? message) => told.Add($"{code} {message}");

    /// <summary>
    /// Success needs a response that is not null; an error_code of 0 does not replace it. The code
    /// may be a number or a string, and error_msg wins over error_message, as in "7 no gold". A
    /// body that is no JSON gives -1, and an exception on the way gives 0 with its message.
    /// </summary>
    [Theory]
    [InlineData("""{"error_code":0,"response":{}}""", "{}")]
    [InlineData("""{"response":{"a":1}}""", """{"a":1}""")]
    [InlineData("""{"error_code":"0"}""", "0 ")]
    [InlineData("""{"error_code":0,"response":null}""", "0 ")]
    [InlineData("""{"error_code":"7","error_msg":"no gold","error_message":"x","response":{}}""", "7 no gold")]
    [InlineData("""{"error_code":7,"error_message":"x"}""", "7 x")]
    [InlineData("""<html>""", "-1 responseData is null")]
    [InlineData(null, "0 no way")]
    public async Task A_post_is_answered_once(string? answer, string expected)
    {
        server.Answer = answer;
        await new NetworkApiRequest(Address, null, Succeeded, Failed).Start();
        Assert.Equal([expected], told);
    }

    /// <summary>
    /// The rows build on each other: a key is kept only if the row before had the same words and
    /// stayed unanswered. So row 2 gets a new key for its new words, row 3 keeps it, row 4 succeeds
    /// with it, and row 5 needs a new one. An unreadable "&lt;html&gt;" counts as unanswered. Only
    /// the silent row with RemembersKeys sends twice within one command.
    /// </summary>
    [Fact]
    public async Task A_change_said_again_after_silence_keeps_its_key_and_goes_out_twice_only_where_keys_are_remembered()
    {
        var (yes, key) = (server.Answer, "");
        (string Words, string? Answer, bool RemembersKeys, bool IsSameKey, int Times)[] table =
        [
            ("Good evening", null, false, false, 1),
            ("Good evening", null, false, true, 1),
            ("Good night", null, false, false, 1),
            ("Good night", "<html>", false, true, 1),
            ("Good night", yes, false, true, 1),
            // he has been heard, and means it once more
            ("Good night", yes, false, false, 1),
            ("Good night", null, true, false, 2),
            ("Good night", yes, true, true, 1),
        ];
        foreach (var (row, (words, answer, remembersKeys, isSameKey, times)) in table.Index())
        {
            (server.Answer, server.Times) = (answer, 0);
            // A new command is made for each row, so a key that comes back must have been
            // remembered outside the command object.
            var command = new ServerCommand("https://server.test", "say", new() { ["words"] = words })
            {
                Changes = true,
                RemembersKeys = remembersKeys,
            };
            command.Sign(randKey => randKey);
            var result = (await command.Send(response => response)).Outcome;
            var sent = command.Fields.Text("rand_key");
            // The row number stands on both sides only to show which row failed.
            Assert.Equal(
                (row, answer == yes, answer != yes, isSameKey, times),
                (row, result.Success, result.IsUnanswered, sent == key, server.Times)
            );
            key = sent;
        }
    }

    /// <summary>
    /// The server keeps its good body throughout, so the status alone causes the first two
    /// failures. It still says 307 for the last two requests, whose code 0 therefore shows that
    /// they failed without its answer: one address is not absolute, the other is not https.
    /// </summary>
    [Fact]
    public async Task A_refused_request_fails_whatever_its_body_says()
    {
        server.Status = HttpStatusCode.InternalServerError;
        await new NetworkApiRequest(Address, null, Succeeded, Failed).Start();
        server.Status = HttpStatusCode.TemporaryRedirect;
        await new NetworkApiRequest(Address, null, Succeeded, Failed).Start();
        await new NetworkApiRequest("nowhere", null, Succeeded, Failed).Start();
        await new NetworkGetRequest("http://server.test/do", null, Succeeded, Failed).Start();
        Assert.Equal("500 Internal Server Error", told[0]);
        Assert.Equal("307 Temporary Redirect", told[1]);
        Assert.StartsWith("0 ", told[2]);
        Assert.Equal("0 The address of the server must begin with https.", told[3]);
    }

    /// <summary>
    /// Failures on the way have code 0, those while preparing or storing have -1. An exception from
    /// the success callback itself is different: it reaches whoever awaits Start and is not
    /// reported to Failed, so told keeps three entries.
    /// </summary>
    [Fact]
    public async Task Whatever_throws_on_the_way_there_is_one_answer()
    {
        server.Breakdown = new FormatException("torn");
        await new NetworkApiRequest(Address, null, Succeeded, Failed).Start();
        server.Breakdown = null;
        await new NetworkFileRequest("../../{0}", Address, told.Add, Failed).Start();
        await new FullDisk(told.Add, Failed).Start();
        await Assert.ThrowsAsync<FormatException>(
            new NetworkApiRequest(Address, null, _ => throw new FormatException(), Failed).Start
        );

        Assert.Equal(["0 torn", "-1 Request not prepared", "-1 full"], told);
    }

    /// <summary>
    /// Fails after the bytes have arrived, at the step that finishes the file.
    /// </summary>
    sealed class FullDisk(Block<string> onSuccess, FailBlock onFail)
        : NetworkFileRequest("{0}", Address, onSuccess, onFail)
    {
        protected override void DownloadFinished(int size) => throw new IOException("full");
    }

    /// <summary>
    /// A later value replaces an earlier one under the same name, so first is sent once, as 2. List
    /// items get an index in their name, an empty list sends nothing, and an object travels as JSON
    /// text.
    /// </summary>
    [Fact]
    public async Task Values_become_form_fields()
    {
        var request = new NetworkApiRequest(Address, new() { ["first"] = 1 }, Succeeded, Failed);
        request.AddRequestValue("list", new JsonArray(1.5, "b&c", true));
        request.AddRequestValue("none", new JsonArray());
        request.AddRequestValue("in", new JsonObject { ["nick"] = "a\"b" });
        request.AddRequestValue("first", (JsonNode?)null);
        request.AddRequestValue("first", 2);
        request.AddHeader("x-session-id", "s1");
        await request.Start();

        Assert.Equal($"POST {Address} x-session-id: s1", server.Asked);
        // The body is decoded before the comparison, which is why the ampersand inside b&c stands
        // bare in the expected text.
        Assert.Equal(
            "first=2&list[0]=1.5&list[1]=b&c&list[2]=True&in={\"nick\":\"a\\u0022b\"}",
            WebUtility.UrlDecode(server.Body)
        );

        // A null inside a list cannot become a field; the request then fails through the callback
        // instead of throwing.
        request = new(Address, null, Succeeded, Failed);
        request.AddRequestValue("list", new JsonArray((JsonNode?)null));
        await request.Start();
        Assert.Equal(["{}", "-1 Request not prepared"], told);
    }

    [Fact]
    public async Task Files_travel_beside_the_values()
    {
        var request = new NetworkApiRequest(Address, new() { ["id"] = 5 }, Succeeded, Failed);
        request.AddRequestValue("save", [65, 66], "save.bin", "application/octet-stream");
        await request.Start();
        // The option (?s) lets the dots run across the line breaks between the parts. The pattern
        // also fixes the order, values before files; 65 and 66 are the bytes of AB.
        Assert.Matches("(?s)application/json.*name=id.*5.*name=save; filename=save.bin.*AB", server.Body);
    }

    /// <summary>
    /// Unlike a post, a get with error_code 0 succeeds without a response and hands over an empty
    /// object.
    /// </summary>
    [Fact]
    public async Task A_get_asks_in_its_address()
    {
        server.Answer = """{"error_code":0}""";
        await new NetworkGetRequest(Address, new() { ["a"] = 1, ["b"] = "x y" }, Succeeded, Failed).Start();
        // Uri.ToString shows %20 as a blank, so the blank is turned back before comparing.
        Assert.Equal($"GET {Address}?a=1&b=x%20y", server.Asked.Replace("x y", "x%20y"));
        server.Answer = """{"error_code":3}""";
        await new NetworkGetRequest(Address, null, Succeeded, Failed).Start();
        Assert.Equal(["{}", "3 "], told);
    }

    /// <summary>
    /// The placeholder becomes 1 here, so the download meets the older file of that name. The
    /// second request is refused with 404 and must also remove what the first one stored, lest old
    /// content pass for new.
    /// </summary>
    [Fact]
    public async Task A_download_replaces_the_older_file_or_leaves_none()
    {
        Files.Write("temp/x_1.tmp", "old");
        server.Answer = "new";
        var request = new NetworkFileRequest("x_{0}.tmp", Address, told.Add, Failed);
        await request.Start();
        Assert.Equal("new", Files.ReadText(told[0]));

        server.Status = HttpStatusCode.NotFound;
        await new NetworkFileRequest("x_{0}.tmp", Address, told.Add, Failed).Start();
        Assert.Equal(["temp/x_1.tmp", "404 Not Found"], told);
        Assert.False(Files.Exists("temp/x_1.tmp"));
    }

    /// <summary>
    /// Can fail in two ways: an empty name returns false, and a missing one throws on the null
    /// node. The base class must turn both into the same failure.
    /// </summary>
    sealed class NameConverter(Block<string>? onConvert, FailBlock? onFail) : DataConverter<string>(onConvert, onFail)
    {
        protected override bool Convert(ref string? instance, JsonNode data)
        {
            instance = data["name"]!.GetValue<string>();
            return instance.Length > 0;
        }
    }

    [Theory]
    [InlineData("""{"name":"Guard"}""", "Guard")]
    [InlineData("""{"name":""}""", "-1 Parse server answer error")]
    [InlineData("""{}""", "-1 Parse server answer error")]
    public void A_converter_answers_even_when_it_cannot_read(string data, string expected)
    {
        new NameConverter(told.Add, Failed).Convert(JsonNode.Parse(data)!);
        Assert.Equal([expected], told);
    }
}
