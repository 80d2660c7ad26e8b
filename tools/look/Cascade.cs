/*
 * Holds two components that set up game code for a scene. WithKeys writes a table of asset keys
 * and the settings, and adds LevelStartor after both. CascadeRounds sets up the stone logic once
 * and registers itself as its listener; from then on the callbacks keep it going, each starting
 * the next round after a delay.
 */
using System.Text;
using Client;

namespace Look;

/// A scene in which the game's code finds its assets by key, as it does in the packed game.
public sealed class WithKeys : Component
{
    public override void OnCreate()
    {
        var keys = new StringBuilder();
        foreach (string folder in Directory.EnumerateDirectories(Folders.Resources))
            foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            {
                // `ui/coin.png` gives the line `coin_png|coin|png|x/ui`. Files that lie directly
                // in Resources get none, as the outer loop begins with its folders.
                string path = Path.GetRelativePath(Folders.Resources, file).Replace('\\', '/'), name = Path.GetFileNameWithoutExtension(file), kind = Path.GetExtension(file).TrimStart('.');
                keys.Append($"{name}_{kind}|{name}|{kind}|x/{Path.GetDirectoryName(path)}\n");
            }
        BuiltIn.Put("bundle_assets", keys.ToString());
        AppSetting.mClientSetting ??= new ConfigClientSetting { isRelease = true };
        gameObject.AddComponent<LevelStartor>(s => s.domain = LevelStartor.EDomain.Splash);
    }
}

/// Plays rounds of the cascade on a view's grid, one after another.
public sealed class CascadeRounds : Component, MOXA_IStLogicListener
{
    public GameObject? view;
    public int level = 1, ores = 15, seed = 1;

    /// Digits for stones, K for an anchor, F for a wheel. What comes after them is drawn.
    public string codes = "";

    MOXA_StoneLogic logic = null!;
    Random random = null!;

    public override void OnFirstFrame()
    {
        // One generator serves all rounds: they differ from each other, but the same seed repeats
        // the whole sequence.
        random = new(seed);
        MOXA_Sound.Init();
        var node = new MOXA_GamePlayerNode { m_iCurLevel = level };
        foreach (var table in node.m_lineWinTime)
        {
            (table.cLineMin, table.cLineMax) = (4, 16);
            // Integer division puts the step at 48: entry 47 gives 7 and gets 40, entry 48 gives 8
            // and gets 200.
            for (int i = 0; i < table.iLineWinTime.Length; i++) table.iLineWinTime[i] = i / 6 >= 8 ? 200 : 40;
        }
        logic = view!.AddComponent<MOXA_StoneLogic>();
        logic.Init(view.GetComponentInChildren<MOXA_WdtStone>()!, view.GetComponentInChildren<MOXA_WdtOre>()!, view.GetComponentInChildren<MOXA_FreeSpins>()!);
        logic.SetListener(this);
        logic.StartNewLv(level, ores, 4);
        Play();
    }

    /// <summary>
    /// Each round begins with the same `codes`, followed by 400 drawn values from 1 to 5, as the
    /// upper bound of Next is exclusive.
    /// </summary>
    void Play() => logic.StartPlay([.. codes.Select(Code), .. Enumerable.Range(0, 400).Select(_ => (byte)random.Next(1, 6))]);

    static byte Code(char c) => (byte)(c switch { 'K' => MOXA_Stone.STONE_KILL, 'F' => MOXA_Stone.STONE_FREE_SPIN, _ => c - '0' });

    public void CallBackDispeLine(int iStoneType, int iLineNum, int iCurDispeCnt) { }
    public void CallBackDispeKill(int iNum) { }
    public void CallBackPlayEnd() => DelayCall(Play, 1);

    public void CallBackPassLevel() => DelayCall(() =>
    {
        // Levels go 1, 2, 3 and back to 1; the field is set as well, so the next pass counts on
        // from there.
        logic.StartNewLv(level = level % 3 + 1, ores, 4);
        Play();
    }, 1);
}
