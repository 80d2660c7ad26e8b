/*
 * Keeps a count of remaining ores for each of three levels and shows just as many ore objects.
 * Build copies them once from two templates, ResetLevel sets the counts for a new level, and
 * KillOre lowers the current one. Counts and pictures change together in Show, so they can't drift
 * apart. MOXA_StoneLogic reads the count to decide whether a level is passed.
 */
namespace Client;

public class MOXA_Ore : Component
{
    public enum ORE_TYPE_ID { ORE_LEFT = 1, ORE_RIGHT, ORE_BUTTOM }

    public ORE_TYPE_ID m_typeID;
}

/// What stands between the player and the next level: fifteen ores, on the right side, on the left, on the floor.
public class MOXA_WdtOre : Component
{
    public const int KILL_ORE_NUM = 15;

    const int Levels = MOXA_WdtStone.MAX_LEVEL;

    /// What the ores of the sides and those of the floor are copies of.
    public GameObject? org1_temp, org2_temp;

    /// <summary>
    /// Indexed by level minus 1, then by place; an entry stays null if its template is missing.
    /// </summary>
    readonly MOXA_Ore?[,] m_oRes = new MOXA_Ore?[Levels, KILL_ORE_NUM];
    readonly int[] m_iOreNum = new int[Levels];
    int m_iCurLevel = 1;
    bool built;

    public override void OnFirstFrame() => Build();

    void Build()
    {
        // ResetLevel may come before the first frame, so both call Build and the first call does
        // the work.
        if (built) return;
        built = true;
        // Ores stand their height less 2 apart: at a height of 30 they start at -214, -186, -158.
        float side = HeightOf(org1_temp) - 2, floor = WidthOf(org2_temp);
        for (var i = 0; i < KILL_ORE_NUM; i++)
        {
            m_oRes[0, i] = Make(org1_temp, MOXA_Ore.ORE_TYPE_ID.ORE_RIGHT, new(175, side * i - 214, 0));
            m_oRes[1, i] = Make(org1_temp, MOXA_Ore.ORE_TYPE_ID.ORE_LEFT, new(-175, side * i - 214, 0));
            m_oRes[2, i] = Make(org2_temp, MOXA_Ore.ORE_TYPE_ID.ORE_BUTTOM, new(floor * i - 196, -246, 0));
        }
        if (org1_temp != null) org1_temp.SetActive(false);
        if (org2_temp != null) org2_temp.SetActive(false);
    }

    static float HeightOf(GameObject? template) => template != null && template.GetComponent<UISprite>() is { } picture ? picture.height : 0;
    static float WidthOf(GameObject? template) => template != null && template.GetComponent<UISprite>() is { } picture ? picture.width : 0;

    MOXA_Ore? Make(GameObject? template, MOXA_Ore.ORE_TYPE_ID type, Vector3 place)
    {
        if (template == null) return null;
        var go = EngineObject.Instantiate(template, transform);
        go.transform.LocalPosition = place;
        var ore = go.Require<MOXA_Ore>();
        ore.m_typeID = type;
        return ore;
    }

    /// The levels below are done, those above untouched.
    public void ResetLevel(int iCurLevel, int iOreLastNum)
    {
        // A level outside 1 to 3 changes nothing.
        if (iCurLevel is < 1 or > Levels) return;
        Build();
        m_iCurLevel = iCurLevel;
        // Level 2 with 7 left gives 0, 7 and 15.
        for (var level = 1; level <= Levels; level++)
            Show(level, level < iCurLevel ? 0 : level > iCurLevel ? KILL_ORE_NUM : Math.Clamp(iOreLastNum, 0, KILL_ORE_NUM));
    }

    /// <summary>
    /// Shows the places below `left`, so the highest goes first: with 5 left, index 4 is what
    /// GetWaitKillOre returns. Ask for it before KillOre, which hides it.
    /// </summary>
    void Show(int level, int left)
    {
        m_iOreNum[level - 1] = left;
        for (var i = 0; i < KILL_ORE_NUM; i++)
            if (m_oRes[level - 1, i].Live is { } ore) ore.gameObject.SetActive(i < left);
    }

    public int GetCurLvOreNum() => m_iOreNum[m_iCurLevel - 1];

    /// How many are left.
    public int KillOre(int iKillNum)
    {
        // Killing 3 when 2 are left gives 0, not -1.
        Show(m_iCurLevel, Math.Max(0, GetCurLvOreNum() - iKillNum));
        return GetCurLvOreNum();
    }

    /// The next to be destroyed.
    public MOXA_Ore? GetWaitKillOre() => GetCurLvOreNum() is > 0 and var left ? m_oRes[m_iCurLevel - 1, left - 1].Live : null;
}
