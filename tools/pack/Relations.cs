using System.Text.RegularExpressions;

namespace Pack;

/// What several files have to agree upon. Each kind is a class here; the client itself says nothing, or only when a player comes by.
public abstract class Relation
{
    public abstract IEnumerable<string> Faults(Content content);

    /// All files by path, tables as they are written.
    public sealed record Content(IReadOnlySet<string> Paths, Func<string, string?> Text, Func<Type, string, EngineObject?> Find)
    {
        public GameObject? Template(string name) => (GameObject?)Find(typeof(GameObject), name);

        public bool HasTemplate(string name) => names.Value.Contains(name);

        readonly Lazy<HashSet<string>> names = new(() => [.. Paths.Where(path => path.EndsWith(".prefab", StringComparison.Ordinal)).Select(path => Path.GetFileNameWithoutExtension(path))]);

        /// A table's rows as (line, cells by column).
        public IEnumerable<(int Line, Dictionary<string, string> Cells)> Rows(string table)
        {
            string[] lines = (Text($"tables/{table}.txt") ?? "").Split('\n'), head = lines[0].Split('\t', StringSplitOptions.TrimEntries);
            for (int i = 1; i < lines.Length; i++)
                if (lines[i].Trim() != "" && !lines[i].StartsWith('#'))
                    yield return (i + 1, head.Zip(lines[i].Split('\t', StringSplitOptions.TrimEntries)).GroupBy(cell => cell.First).ToDictionary(cell => cell.Key, cell => cell.First().Second));
        }
    }
}

/// A room's monsters need a row to live by and a body to be seen in; one that lacks them never comes to the table.
sealed class RoomMonsters : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        var known = content.Rows("monsterInfo").Select(row => row.Cells["id"]).ToHashSet();
        foreach (var (line, cells) in content.Rows("roomInfo"))
            foreach (string column in (string[])["fishList", "bulletFishList"])
                foreach (string type in cells.GetValueOrDefault(column, "").Split('|', StringSplitOptions.RemoveEmptyEntries))
                    if (!known.Contains(type)) yield return $"tables/roomInfo.txt:{line}: {column}: monsterInfo has no row {type}";
                    else if (!content.HasTemplate("monster_" + type)) yield return $"tables/roomInfo.txt:{line}: {column}: there is no monster_{type}.prefab";
                    else if (!content.HasTemplate("actor_monster_" + type)) yield return $"tables/roomInfo.txt:{line}: {column}: there is no actor_monster_{type}.prefab";
    }
}

/// One that shall strike and has no reach never does.
sealed class MonsterBlows : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        var known = content.Rows("monsterAttackInfo").Select(row => row.Cells["monsterType"]).ToHashSet();
        foreach (var (line, cells) in content.Rows("monsterInfo"))
            if (cells.GetValueOrDefault("hasAttackAnime") == "1" && !known.Contains(cells["monsterType"]))
                yield return $"tables/monsterInfo.txt:{line}: hasAttackAnime: monsterAttackInfo has no row for {cells["monsterType"]}";
    }
}

/// Each monster of a room's stage brings its music; without one the hunt sounds as if nobody had come.
sealed class StageMusic : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        var known = content.Rows("audioKeyValue").Select(row => row.Cells["audioItemName"]).ToHashSet();
        known.IntersectWith(content.Template("RPGAudioControllerRuntime")?.GetComponent<AudioController>()?.categories.SelectMany(category => category.items).Select(item => item.name) ?? []);
        foreach (var (line, cells) in content.Rows("roomInfo"))
            foreach (string rank in cells.GetValueOrDefault("stageMonsterPri", "").Split('|', StringSplitOptions.RemoveEmptyEntries).Distinct())
                if ($"sound_bgm_{cells["roomId"]}_{rank}_loop" is var music && !known.Contains(music) && content.Find(typeof(AudioClip), music) == null)
                    yield return $"tables/roomInfo.txt:{line}: stageMonsterPri: there is no {music}, neither a recording nor a row of audioKeyValue with its item in RPGAudioControllerRuntime.prefab";
    }
}

/// A hero's skill that the tables don't know costs more than anybody has, and one without a picture is a white square.
sealed class HeroSkills : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        HashSet<string> known = [.. content.Rows("skillInfo").Select(row => row.Cells["skill_type"])], priced = [.. content.Rows("skillExtraInfo").Select(row => row.Cells["skillType"])];
        foreach (var (line, cells) in content.Rows("heroClientInfo"))
            foreach (string column in (string[])["heroNormalSkill", "heroSuperSkill"])
            {
                if (cells.GetValueOrDefault(column, "") is not { Length: > 0 } skill) continue;
                string place = $"tables/heroClientInfo.txt:{line}: {column}";
                if (!known.Contains(skill)) yield return $"{place}: skillInfo has no row for {skill}";
                if (!priced.Contains(skill)) yield return $"{place}: skillExtraInfo has no row for {skill}";
                if (content.Find(typeof(Sprite), "things/skill_" + skill) == null) yield return $"{place}: there is no picture things/skill_{skill}";
            }
    }
}

/// A table that no class reads is a misspelt name.
sealed class ReadTables : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        var known = Tables.Known().Keys.Select(key => key[..key.LastIndexOf('_')].Replace("binary_", "")).ToHashSet();
        foreach (string path in content.Paths)
            if (path.StartsWith("tables/", StringComparison.Ordinal) && !Tables.IsOfModel(path) && !known.Contains(Path.GetFileNameWithoutExtension(path).Replace("binary_", "")))
                yield return $"{path}: no class reads this table";
    }
}

/// The widgets that a panel's script names by `m_compsDes` stand in the template of its name.
sealed partial class ScriptWidgets : Relation
{
    [GeneratedRegex("""^\s*(\w+)\.m_compsDes\s*=\s*((?:"[^"]*"|\s|\.\.)+)""", RegexOptions.Multiline)]
    private static partial Regex Described();

    [GeneratedRegex(@"(\w+)@(\w+)")]
    private static partial Regex Widget();

    public override IEnumerable<string> Faults(Content content)
    {
        foreach (string path in content.Paths.Where(path => path.StartsWith("lua/", StringComparison.Ordinal)))
            foreach (Match panel in Described().Matches(content.Text(path)!))
            {
                string name = panel.Groups[1].Value;
                if (!content.HasTemplate(name)) continue;       // the mistake is told where somebody shows it
                var template = content.Template(name);
                if (template == null) continue;
                int line = content.Text(path)!.AsSpan(0, panel.Groups[2].Index).Count('\n') + 1;
                foreach (Match widget in Widget().Matches(panel.Groups[2].Value))
                    if (TransUtil.GetComponent(template.transform, widget.Groups[1].Value, widget.Groups[2].Value) is null)
                        yield return $"{path}:{line}: {name}.prefab has no {widget.Groups[2]} \"{widget.Groups[1]}\"";
            }
    }
}

/// What moves is found by its name, and what isn't found stays still: clips that are exchanged, objects that a clip moves, bones.
sealed class Movements : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        foreach (string path in content.Paths.Where(path => path.EndsWith(".overridecontroller", StringComparison.Ordinal)))
        {
            var exchange = (AnimatorOverride)content.Find(typeof(AnimatorOverride), Path.GetFileNameWithoutExtension(path))!;
            var known = exchange.Graph.states.Select(state => exchange.controller.ClipOf(state).Live?.Name).ToHashSet();
            foreach (var clip in exchange.clips)
                if (!known.Contains(clip.name)) yield return $"{path}: {exchange.controller.Name} has no clip \"{clip.name}\"";
        }
        foreach (string path in content.Paths.Where(path => path.EndsWith(".prefab", StringComparison.Ordinal)))
        {
            if (content.Template(Path.GetFileNameWithoutExtension(path)) is not { } template) continue;
            foreach (var player in template.GetComponentsInChildren<ClipPlayer>(true))
                foreach (string fault in Still(player, player.clips)) yield return $"{path}: {fault}";
            foreach (var animator in template.GetComponentsInChildren<Animator>(true))
                if (animator.Enabled && animator.Controller is { } controller)
                    foreach (string fault in Still(animator, controller.Graph.states.Select(controller.ClipOf))) yield return $"{path}: {fault}";
            foreach (var figure in template.GetComponentsInChildren<SkinnedMeshRenderer>(true))
                foreach (string bone in figure.LostBones) yield return $"{path}: {figure.mesh!.Name} hangs on \"{bone}\", which {figure.Name} doesn't have";
        }
    }

    static IEnumerable<string> Still(Component who, IEnumerable<AnimationClip?> clips) =>
        from clip in clips.Distinct()
        where clip != null
        from track in clip.tracks
        where !Pose.Has(who.transform, track)
        select $"{clip.Name} moves \"{track.path}\" {track.property}, which {who.Name} doesn't have";
}

/// A model's own table is found by the name of its template, and a state that none is called changes nothing.
sealed class ModelAnimations : Relation
{
    public override IEnumerable<string> Faults(Content content)
    {
        foreach (string path in content.Paths.Where(Tables.IsOfModel))
        {
            string table = Path.GetFileNameWithoutExtension(path), model = table[..^Tables.OfModel.Length];
            if (!content.HasTemplate(model)) yield return $"{path}: there is no {model}.prefab";
            foreach (var (line, cells) in content.Rows(table))
            {
                if (cells.GetValueOrDefault("state") is { } state && !Enum.TryParse<EActorState>(state, out _))
                    yield return $"{path}:{line}: state: \"{state}\" is none of {string.Join(", ", Enum.GetNames<EActorState>())}";
                if (cells.GetValueOrDefault("overrideAnimationName") is { } clip && content.Find(typeof(AnimationClip), clip) == null)
                    yield return $"{path}:{line}: overrideAnimationName: there is no {clip}.anim";
            }
        }
    }
}

/// A name that no script defines is nil, and whoever uses it fails only when a player comes by. So does who misspells a class.
sealed partial class ScriptNames : Relation
{
    /// What names nothing: comments, texts, labels, the `<const>` behind a local.
    [GeneratedRegex("""(?:--)?\[(=*)\[.*?\]\1\]|--[^\n]*|"(?:\\(?:z\s*|\r\n|.)|[^"\\\n])*"|'(?:\\(?:z\s*|\r\n|.)|[^'\\\n])*'|\bgoto\s+\w+|::\s*\w+\s*::|<\s*(?:const|close)\s*>""", RegexOptions.Singleline)]
    private static partial Regex Words();

    [GeneratedRegex("""\b(?:class|singleton)\s*\(?\s*["'](\w+)""")]
    private static partial Regex Classes();

    /// Names before a "=" are looked at from the first one on: begun at each, a list of thousands would take minutes.
    [GeneratedRegex(@"\bfunction\b([^(]*)\(([\w\s,]*)|\b(?:local|for)\s+(?!function\b)((?:\w+\s*,\s*)*\w+)|(?<!\w\s*,\s*)\b((?:\w+\s*,\s*)*\w+)\s*=(?!=)")]
    private static partial Regex Definitions();

    [GeneratedRegex(@"(?<!\w|:\s*|(?<!\.)\.\s*)[A-Z]\w*")]
    private static partial Regex Uses();

    [GeneratedRegex(@"(?<![\w:.])(Client|Engine)\.([A-Z]\w*)")]
    private static partial Regex ClassUses();

    public override IEnumerable<string> Faults(Content content)
    {
        ScriptClass.Show(typeof(LuaManager).Assembly);
        var scripts = content.Paths.Where(path => path.StartsWith("lua/", StringComparison.Ordinal)).Order().ToDictionary(path => path, path => content.Text(path)!);
        var code = scripts.ToDictionary(script => script.Key, script => Words().Replace(script.Value, static word => new string('\n', word.Value.Count(c => c == '\n'))));
        HashSet<string> known = [.. ScriptClass.Spaces, "IsNil", "ClientRelease", "ZERIN_ANDROID"];
        known.UnionWith(scripts.Values.SelectMany(text => Classes().Matches(text)).Select(name => name.Groups[1].Value));
        // One without a class may give its name to anything, in many ways.
        known.UnionWith(scripts.Where(script => !Classes().IsMatch(script.Value)).Select(script => Path.GetFileNameWithoutExtension(script.Key)));
        known.UnionWith(code.Values.SelectMany(text => Definitions().Matches(text)).SelectMany(names => names.Groups.Values.Skip(1)).SelectMany(names => names.Value.Split(',', StringSplitOptions.TrimEntries)));
        foreach (var (path, text) in code)
        {
            string Place(Match name) => $"{path}:{text.AsSpan(0, name.Index).Count('\n') + 1}";
            foreach (Match name in Uses().Matches(text))
                if (!known.Contains(name.Value)) yield return $"{Place(name)}: no script defines {name.Value}";
            foreach (Match name in ClassUses().Matches(text))
                if (ScriptClass.Find(name.Groups[1].Value, name.Groups[2].Value) is null) yield return $"{Place(name)}: there is no {name.Value}";
        }
    }
}

/// What a task or a feat counts has its words, and its button a way that the lobby knows.
sealed partial class TaskWays : Relation
{
    const string Window = "lua/lobby/TaskWindow.lua", Lobby = "lua/lobby/LobbyPanel.lua", Feats = "lua/lobby/Chronicle.lua";

    [GeneratedRegex("""^local WAYS = \{(.*)\}""", RegexOptions.Multiline)]
    private static partial Regex Ways();

    [GeneratedRegex("""\{ "[^"]*", "(\w+)" \}""")]
    private static partial Regex Way();

    public override IEnumerable<string> Faults(Content content)
    {
        if (content.Text(Window) is not { } window) yield break;
        string[] ways = [.. Way().Matches(Ways().Match(window).Groups[1].Value).Select(way => way.Groups[1].Value)];
        foreach (string way in ways)
            if (content.Text(Lobby)?.Contains($"function LobbyPanel:{way}(") != true) yield return $"{Window}: LobbyPanel has no {way}, where tasks lead";
        foreach (var (line, cells) in content.Rows("taskInfo"))
            if (!int.TryParse(cells.GetValueOrDefault("taskType"), out int way) || way < 1 || way > ways.Length) yield return $"tables/taskInfo.txt:{line}: taskType: {Window} has {ways.Length} ways";
        var counted = content.Rows("taskInfo").Select(row => row.Cells["taskId"]).ToHashSet();
        foreach (var (line, cells) in content.Rows("revelationTaskInfo"))
            if (!counted.Contains(cells["taskId"])) yield return $"tables/revelationTaskInfo.txt:{line}: taskId: taskInfo has no row {cells["taskId"]}";

        string[] leads = [.. Ways().Match(content.Text(Feats) ?? "").Groups[1].Value.Split(',', StringSplitOptions.TrimEntries)];
        var monsters = content.Rows("monsterInfo").Select(row => row.Cells["id"]).ToHashSet();
        foreach (var (line, cells) in content.Rows("achievementInfo"))
            if (!monsters.Contains(cells["type"]) && (!int.TryParse(cells["type"], out int type) || type < 1 || type > leads.Length))
                yield return $"tables/achievementInfo.txt:{line}: type: {Feats} counts nothing by the number {cells["type"]}, and no monster has it";
        foreach (string way in leads)
            if (int.TryParse(way, out int number) && number > ways.Length) yield return $"{Feats}: WAYS: {Window} has {ways.Length} ways";
    }
}
