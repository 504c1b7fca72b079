using Vendral.Clans.Kit;
using Vendral.Clans.Tops;
using Vendral.Desktop.Tours;
using Vendral.GameCore.UI.Widgets;
using Vendral.Toolkit.Tops;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class TopsTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Visit visit;

    public TopsTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "ui"));
        visit = new(profile: folder);
        Templates.Know(typeof(ClanTopRollable).Assembly);
        Enter(visit);
        Step(visit, "findClanButton");
    }

    IEnumerable<string> Clans =>
        visit.Stage["clanTopList"].Below<ClanBlockViewController>().Select(row => row.Clan.Needed().Title);

    public void Dispose()
    {
        using (visit)
            Assert.Empty(visit.Errors);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_worlds_top_has_its_best_countries_also_for_who_never_looked_for_a_clan()
    {
        MembersTour.Back(visit);
        Step(visit, "topsTab");
        Assert.Null(visit.Stage.Find("countryTopContainer"));
        Step(visit, "worldTop");
        Assert.NotNull(visit.Stage.Find("countryTopContainer"));
    }

    [Fact]
    public void The_players_top_comes_page_by_page_into_a_few_rows_and_a_failed_page_leaves_no_gap()
    {
        Step(visit, "playersTop");
        Assert.True(Shows("playerTopList/bottomEdgeMark") && !Shows("newTop"));

        visit.Server.Fail(ServerFault.Unreachable, "game/top");
        ScrollTo(0);
        visit.Server.Mend();
        for (var page = 0; page < 9; page++)
        {
            ScrollTo(.5f);
            ScrollTo(0);
        }

        var rows = visit.Stage["playerTopList"].Below<TopUserCellController>(inactive: true).ToList();
        var last = rows.MinBy(row => row.Node.World.Y).Needed().Node;
        Assert.InRange(rows.Count, 5, 10);
        Assert.Equal(Visit.Nickname, last.Below<PersonBlock>().Single().Profile?.Nickname);
        Assert.Equal("151", last.Child("placeText")?.Need<Label>().Text);
        Assert.False(Shows("playerTopList/bottomEdgeMark") || Shows("playerTopList/topEdgeMark"));

        void ScrollTo(float share)
        {
            visit.Stage["playerTopList/scroll"].Need<Scroll>().At = new(0, share);
            visit.Stage.Run(.4f);
        }
    }

    [Fact]
    public void The_recommended_clans_are_still_chosen_after_a_look_at_the_players()
    {
        foreach (
            var (button, shown) in new[] { ("newTop", "newTop"), ("playersTop", "worldTop"), ("clansTop", "newTop") }
        )
        {
            Step(visit, button);
            Assert.True(visit.Stage[shown].Need<Toggle>().Checked);
        }
        Assert.Contains("Tin Stars", Clans);
    }

    [Fact]
    public void A_search_needs_a_name_or_a_restriction_and_is_a_step_of_its_own()
    {
        Step(visit, "clanNameInputField");
        Choose(CountriesContainer.AnyCountry);
        visit.Stage.Type("Мо");
        Assert.False(visit.Stage["searchButton"].Need<Button>().Usable);
        visit.Stage.Type("ль");
        visit.Stage.Press(Key.Enter);
        visit.Stage.Run(.5f);
        Assert.Equal(["Гардеробная Моль"], Clans);

        Step(visit, "clanNameInputField");
        visit.Stage.Type("!");
        Step(visit, "searchButton");
        Assert.True(Shows("notFoundedAlert") && Shows("recomendationsTitle"));
        Assert.Contains("Tin Stars", Clans);
        Assert.Single(visit.Server.Asked, command => command == "clan/clan/search-recommend");

        Back(visit);
        Assert.True(Shows("navigationContainer") && !Shows("notFoundedAlert"));

        // the player's own country has no such clan, but he has not asked for that one
        Step(visit, "clanNameInputField");
        visit.Stage.Type("Моль");
        Step(visit, "searchButton");
        Assert.Equal(["Гардеробная Моль"], Clans);
        Choose("us");
        Step(visit, "searchButton");
        Assert.True(Shows("notFoundedAlert"));

        void Choose(string country) =>
            visit.Stage["searchContainer/countrySelector"].Need<SearchCountrySelector>().Select(country);
    }

    /// <summary>Now and then the game asks how he stands, which tells of the same clan again.</summary>
    [Fact]
    public void Who_waits_to_be_let_in_can_look_for_another_clan_meanwhile()
    {
        visit.JoinClan(visit.AddPlayer("Ann").Found("Understudies", isPublic: false));
        visit.Stage.Run(1);
        Step(visit, "clanNameInputField");
        visit.Stage.Type("Tin");
        var asked = visit.Server.Asked.Count;
        visit.Stage.Until(() => visit.Server.Asked.Skip(asked).Contains("clan/clan-user/view"), atMost: 65);
        visit.Stage.Run(1);

        Assert.False(Shows("navigationContainer"));
        Assert.Equal("Tin", visit.Stage["clanNameInputField"].Need<Field>().Text);
    }

    [Fact]
    public void A_failure_counts_only_for_the_top_that_is_shown()
    {
        visit.Server.Fail(ServerFault.Silent, "clan/top");
        Step(visit, "worldTop");
        Step(visit, "newTop");
        visit.Stage.Run(ServerLine.Patience);
        Assert.False(Shows("fragmentsRoot/repeatButton"));

        visit.Server.Fail(ServerFault.Nonsense, "clan/top");
        Step(visit, "localTop");
        visit.Server.Mend();
        Step(visit, "fragmentsRoot/repeatButton");
        Assert.Contains("Tin Stars", Clans);
        Assert.DoesNotContain("Paper Crowns", Clans);
    }

    [Fact]
    public void While_neither_list_has_its_answer_the_player_stays_at_the_one_that_he_waits_for()
    {
        visit.Server.Fail(ServerFault.Silent);
        Step(visit, "worldTop");
        Step(visit, "playersTop");
        Assert.True(Shows("clanTopList") && !Shows("playerTopList"));
        Assert.True(visit.Stage["clansTop"].Need<Toggle>().Checked);

        visit.Server.Mend();
        visit.Stage.Run(ServerLine.Patience);
        Step(visit, "fragmentsRoot/repeatButton");
        Step(visit, "playersTop");
        Assert.True(Shows("playerTopList") && !Shows("clanTopList"));
    }

    [Fact]
    public void The_folding_header_folds_for_a_search_and_has_the_best_countries_only_for_the_world()
    {
        var header = Build<ClanTopRollable>(
            """
            <Node is="ClanTopRollable" unrolledHeight="10">
              <Column name="content">
                <Node name="topTabsContainer" height="30">
                  <Row is="ToggleGroup TopSwitchController" name="topSwitch">
                    <Toggle name="localTop"/><Toggle name="worldTop"/><Toggle name="newTop"/>
                    <Image is="AddressableSpriteView" name="playerCountryImage"/><Text name="playerCountryName"/>
                  </Row>
                </Node>
                <Node is="BestCountries" name="countryTopContainer" height="20">
                  <Use template="ui/clans/tops/Country" name="countryTopViews"/>
                </Node>
                <Node name="createClanContainer" height="5"/>
              </Column>
              <Node name="rollupContainer"><Node name="rolldownFade" fade="1"/></Node>
            </Node>
            """
        );
        header.Inject(visit.Stage["searching"].Need<SearchingController>());
        (Action Do, float Height)[] steps =
        [
            (() => header.UpdateCountriesTop([new("gb", 5)]), 35),
            (() => header.Node.Below<Toggle>().ElementAt(1).Checked = true, 55),
            (() => visit.Stage.Click("searchButton"), 10),
            (() => visit.Stage.Click("closeSearchButton"), 55),
        ];
        foreach (var (step, height) in steps)
        {
            step();
            visit.Stage.Run(.5f);
            Assert.Equal(height, header.Node.Need<Sizing>().Min.Y);
        }
    }

    [Fact]
    public void A_games_own_tops_open_on_the_first_and_load_when_the_wheel_has_come()
    {
        Templates.Know(typeof(TopsTests).Assembly);
        var page = Build<OwnTops>(
            """
            <Node is="OwnTops">
              <Node name="container"/>
              <Node is="ToggleGroup TopIndexSwitchController" name="topSwitchController"><Toggle name="toggleList"/><Toggle name="toggleList"/></Node>
              <Node is="CircleLoader" name="circleLoader"><Image name="image"/></Node>
            </Node>
            """
        );
        page.Node.Below<Toggle>().Last().Checked = true;
        visit.Stage.Run(1);
        Assert.Equal(["0 True", "1 False", "load"], page.Heard);
    }

    T Build<T>(string template)
        where T : Component
    {
        File.WriteAllText(Path.Combine(folder, "ui/own.xml"), template);
        var view = Templates.Build<T>("ui/own", visit.Stage["fragmentsRoot"]);
        view.Node.Index = 0;
        visit.Stage.Run(.1f);
        return view;
    }

    bool Shows(string path) => visit.Stage.Find(path) != null;

    public sealed class OwnTops : BaseTopFragment
    {
        public List<string> Heard { get; } = [];
        public override int FragmentId => -1;

        protected override void SwitchTop(int index, bool force)
        {
            Heard.Add($"{index} {force}");
            ShowCircleLoader();
        }

        protected override void OnCircleLoaderShowed() => Heard.Add("load");
    }
}
