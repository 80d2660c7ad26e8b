using Pack;

namespace Tests;

public sealed class PackerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pack").FullName;

    public PackerTests() => Classes.Add(typeof(Fish).Assembly);
    public void Dispose() => Directory.Delete(folder, recursive: true);

    PackResult Pack(string output = "out") => Packer.Run(Path.Combine(folder, "content"), Path.Combine(folder, output), withRecipes: false);

    void Write(string file, string text, System.Text.Encoding? letters = null)
    {
        string path = Path.Combine(folder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text, letters ?? new System.Text.UTF8Encoding(false));
    }

    Dictionary<string, string> Files(string output = "out") =>
        Directory.GetFiles(Path.Combine(folder, output), "*", SearchOption.AllDirectories)
            .Where(file => !Path.GetFileName(file).StartsWith('.'))
            .ToDictionary(file => Path.GetRelativePath(Path.Combine(folder, output), file), Util.GetFileMd5FromStream);

    void WriteGame()
    {
        Write("common/art/Rock.prefab", "object Rock");
        Write("common/parts/Stone.prefab", "object Stone from=Rock");
        Write("lobby/Wall.prefab", "object Wall\n  object A from=Stone");
        Write("lobby/Wall.scene", "object Wall from=Wall");
        Write("lua/Hello.lua", "return 1");
        Write("builtin/channel.txt", "debug\n");
    }

    [Fact]
    public void The_same_content_gives_the_same_bytes_and_a_change_only_its_own()
    {
        using var world = new TestWorld();
        WriteGame();
        Assert.True(Pack().IsNew);
        Assert.False(Pack().IsNew);
        Pack("second");
        var before = Files();
        Assert.Equal(before, Files("second"));

        Write("lobby/Wall.prefab", "object Wall\n  object B from=Stone");
        Assert.True(Pack().IsNew);
        var changed = Files().Except(before).Select(file => Path.GetFileName(file.Key)).ToList();
        Assert.Equal(7, changed.Count);                     // package, catalogue and its MD5, each shipped and served, and the list of what is shipped
        Assert.DoesNotContain(changed, name => name.StartsWith("art") || name.StartsWith("lua"));
        Assert.Equal(before.Count, Files().Count);
    }

    [Fact]
    public void What_somebody_deleted_is_made_again()
    {
        using var world = new TestWorld();
        WriteGame();
        Pack();
        var before = Files();
        Directory.Delete(Path.Combine(folder, "out", "StreamingAssets"), recursive: true);
        Assert.True(Pack().IsNew);
        Assert.Equal(before, Files());
    }

    [Fact]
    public void A_package_lists_all_that_it_needs()
    {
        using var world = new TestWorld();
        WriteGame();
        Assert.Empty(Pack().Problems);
        var records = new List<AssetBundleFileInfo>();
        AssetBundleCatalogMgr.LoadCatalogFromFile(Path.Combine(folder, "out/StreamingAssets/LocalAssets/FileSystem.dorv"), records);
        var lobby = records.Find(info => info.fileName == "lobby.assetbundle")!;
        Assert.Equal(["common/art.assetbundle", "common/parts.assetbundle"], lobby.depAssetIndexList.Select(position => records[position].fileName));
        Assert.Equal([EscryptType.Null, EscryptType.Offset, EscryptType.Xor], records.Select(info => info.enscryptType).Distinct().Order());
    }

    [Theory]
    [InlineData("lobby/Login.prefab", "object Login\n  Fish story=nothing", "lobby/Login.prefab:2: story: there is no TextAsset \"nothing\"")]
    [InlineData("lobby/Pond.scene", "object Pond\n  Fisch", "lobby/Pond.scene:2: there is no component \"Fisch\"")]
    [InlineData("lobby/Rock.prefab", "object Rock", "common/art/Rock.prefab and lobby/Rock.prefab share the name Rock_prefab")]
    [InlineData("lua/Bad.lua", "x = = 1", "lua/Bad.lua:1: unexpected symbol near '='")]
    [InlineData("lobby/a.doc", "?", "lobby/a.doc: no class reads this ending")]
    [InlineData("builtin/main/Box.prefab", "object Box from=Rock", "builtin/main/Box.prefab: names common/art/Rock.prefab, which is not built in")]
    [InlineData("Rock2.prefab", "object Rock2", "Rock2.prefab: has to lie in a folder")]
    [InlineData("Lobby/Rock2.prefab", "object Rock2", "Lobby/ and lobby/ would become one package")]
    [InlineData("bundles/Rock2.prefab", "object Rock2", "bundles/: the client's own package has this name")]
    [InlineData("lobby/Wall.txt", "Rock_prefab|3\nRocks_prefab|4\n", "lobby/Wall.txt:2: there is no asset \"Rocks_prefab\"")]
    [InlineData("tables/audioQueue.txt", "id\tcategory\tcapacity\n1\tui\tmany\n", "tables/audioQueue.txt:2: capacity: \"many\" is no whole number")]
    [InlineData("tables/audioQueue.txt", "id\tcategory\tcapacity\n1\tui\t1\n1\tui\t2\n", "tables/audioQueue.txt:3: the id 1 stands in line 2 already")]
    [InlineData("tables/audioQueue.txt", "id\tcategory\tcapacity\tsize\n", "tables/audioQueue.txt:1: no class reads the column \"size\"")]
    [InlineData("lobby/Login.prefab", "object Login\n  Fish title=\"a lives=2", "lobby/Login.prefab:2: the quote in title=\"a lives=2 has no end")]
    [InlineData("lobby/Login.prefab", "object Login\n  Fish\n    title = \"a", "lobby/Login.prefab:3: title: the quote in \"a has no end")]
    [InlineData("tables/roomInfo.txt", "id\troomName\n1\tx\n", "roomInfo")]
    [InlineData("tables/roomInfos.txt", "id\n", "tables/roomInfos.txt: no class reads this table")]
    [InlineData("tables/qualitySetting.txt", "id\tlevel\n1\tHihg\n", "tables/qualitySetting.txt:2: level: \"Hihg\" is none of ")]
    [InlineData("tables/Wall_AnimationList.txt", "id\toverrideAnimationName\tbaseAnimationName\tstate\n1\ta\tb\tIddle\n", "tables/Wall_AnimationList.txt:2: state: \"Iddle\" is none of ")]
    [InlineData("tables/Wall_AnimationList.txt", "id\toverrideAnimationName\tbaseAnimationName\tstate\n1\ta\tb\tIdle\n", "tables/Wall_AnimationList.txt:2: overrideAnimationName: there is no a.anim")]
    [InlineData("tables/Wal_AnimationList.txt", "id\toverrideAnimationName\tbaseAnimationName\tstate\n", "tables/Wal_AnimationList.txt: there is no Wal.prefab")]
    [InlineData("lobby/carp.overridecontroller", "clips\n  - name=swim clip=swim", "lobby/carp.overridecontroller: needs a line \"controller = \"")]
    [InlineData("lobby/carp.overridecontroller", "controller = none\nclips\n  - name=swim clip=swim", "lobby/carp.overridecontroller: needs a line \"controller = \"")]
    [InlineData("lua/Wall.lua", "function Climb(Wall, how) Climb(Hegde) end", "lua/Wall.lua:1: no script defines Hegde")]
    [InlineData("lua/Wall.lua", "class('Wal')\nreturn Wall", "lua/Wall.lua:2: no script defines Wall")]
    [InlineData("lua/Wall.lua", "Wall = {}\nfunction Wal:Climb() end", "lua/Wall.lua:2: no script defines Wal")]
    [InlineData("lua/Wall.lua", "-- Hedge\nlocal Stone = Client.Wall\nreturn Stone or 'Hedge'..Hegde", "lua/Wall.lua:3: no script defines Hegde")]
    [InlineData("lua/lobby/TaskWindow.lua", "TaskWindow = {}\nlocal WAYS = { { \"a\", \"OnStart\" } }", "lua/lobby/TaskWindow.lua: LobbyPanel has no OnStart")]
    [InlineData("lua/Wall.lua", "class('Wall')\nWall.m_compsDes = \"Price@Text\"", "lua/Wall.lua:2: Wall.prefab has no Text \"Price\"")]
    public void What_is_wrong_is_told_and_nothing_is_written(string file, string text, string problem)
    {
        using var world = new TestWorld();
        WriteGame();
        Write(file, text);
        var result = Pack();
        Assert.Contains(result.Problems, p => p.StartsWith(problem, StringComparison.Ordinal));
        Assert.False(Directory.Exists(Path.Combine(folder, "out", "StreamingAssets")));
    }

    /// Every player would read signs that mean nothing.
    [Fact]
    public void A_table_that_a_spreadsheet_saved_in_letters_of_its_own_is_told()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("tables/audioQueue.txt", "id\tcategory\tcapacity\n1\t海\t1\n", IOUtil.GB2312);
        Assert.Equal("tables/audioQueue.txt: is not written in UTF-8", Assert.Single(Pack().Problems));
    }

    [Fact]
    public void Names_that_a_script_has_from_anywhere_are_known()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("lua/Moat.lua", "_G['Moat'] = { depth = 3, says = 'Deep \\\r\n  Water' }");
        Write("lua/Wall.lua", """
            local Height <const>, Gate <close> = 5, nil
            local function Climb(How, ...) return Height, Gate, How, ... end
            for Step, Stone in pairs({}) do
              if ClientRelease or ZERIN_ANDROID then goto Next end
              Climb(Step . Name, Stone : Weight())
              ::Next::
            end
            --[==[ Moss ]] and
              Ivy ]==]
            return [=[ Some ]] Words ]=], Moat.depth, "More \z
              Words"
            """);
        Assert.Empty(Pack().Problems);
    }

    [Fact]
    public void A_monster_that_shall_strike_and_can_not_is_told()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("tables/monsterInfo.txt", Battle.Table.Whole("monsterInfo_txt", "id monsterType hasAttackAnime\n1 3025 1\n2 3001 0\n"));
        Assert.Equal("tables/monsterInfo.txt:2: hasAttackAnime: monsterAttackInfo has no row for 3025", Assert.Single(Pack().Problems));
    }

    [Fact]
    public void What_a_heros_skill_lacks_is_told()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("tables/heroClientInfo.txt", Battle.Table.Whole("heroClientInfo_txt", "id heroId heroNormalSkill\n1 1 301\n"));
        Write("tables/skillInfo.txt", Battle.Table.Whole("skillInfo_txt", "id skill_type\n1 301\n"));
        Assert.Equal(["tables/heroClientInfo.txt:2: heroNormalSkill: skillExtraInfo has no row for 301",
            "tables/heroClientInfo.txt:2: heroNormalSkill: there is no picture things/skill_301"], Pack().Problems);
    }

    /// Misspelt, they would only look like an animal that hardly moves.
    [Fact]
    public void What_a_figure_can_not_move_is_told()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("lobby/swim.anim", "tracks\n  - path=Fin property=LocalPosition keys=\"0: 0 0 0\"\n  - path=Tail property=LocalPosition keys=\"0: 0 0 0\"");
        Write("lobby/fish.mesh", "bone Tail 0 0 0\nbone Gill 0 0 0\non Tail\nbox 1 1 1");
        Write("lobby/fish.controller", "states\n  - name=Idle clip=swim");
        Write("lobby/carp.overridecontroller", "controller = fish\nclips\n  - name=swimm clip=swim");
        Write("lobby/Carp.prefab", "object Carp\n  Animator Controller=carp\n  SkinnedMeshRenderer mesh=fish\n  object Tail");
        Assert.Equal(["lobby/carp.overridecontroller: fish has no clip \"swimm\"", "lobby/Carp.prefab: swim moves \"Fin\" LocalPosition, which Carp doesn't have",
            "lobby/Carp.prefab: fish hangs on \"Gill\", which Carp doesn't have"], Pack().Problems);
    }

    [Fact]
    public void A_room_whose_boss_would_come_without_music_is_told()
    {
        using var world = new TestWorld();
        WriteGame();
        Write("tables/roomInfo.txt", Battle.Table.Whole("roomInfo_txt", "id roomId stageMonsterPri\n1 86 1|2\n"));
        Write("common/sound/sound_bgm_86_1_loop.wav", "");
        File.WriteAllBytes(Path.Combine(folder, "content/common/sound/sound_bgm_86_1_loop.wav"), SoundFile.ToWav(new float[800], 1, 8000));
        Assert.StartsWith("tables/roomInfo.txt:2: stageMonsterPri: there is no sound_bgm_86_2_loop", Assert.Single(Pack().Problems));
    }
}
