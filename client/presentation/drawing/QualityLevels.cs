namespace Client;

public interface IEffectQualityListener
{
    int GetEnableShowLevel();
    void OnEnableShowLevelChange(int iEnableShowLevel);
}

public interface IDecorationQualityListener
{
    int GetEnableShowLevel();
    void OnEnableShowLevelChange(int iEnableShowLevel);
}

/// How much of something is shown, 0 to 5, and who wants to know. Outlives scenes; the listeners come and go.
sealed class ShowLevel<T>(Action<T, int> tell) where T : class
{
    public readonly List<T> Listeners = [];
    public int Now;

    public void Set(int level)
    {
        if (Now == level) return;
        Now = level;
        TellAll();
    }

    public void TellAll()
    {
        // Listeners may come and go while they are told.
        for (int i = 0; i < Listeners.Count; i++)
        {
            try { tell(Listeners[i], Now); }
            catch (Exception e) { Log.Error("Fail to change quality: " + e.Message); }
        }
    }

    public void Add(T listener)
    {
        if (Listeners.Contains(listener))
        {
            Log.Error("Fail to add listener: Listener exisits!");
            return;
        }
        Listeners.Add(listener);
        try { tell(listener, Now); }
        catch (Exception e) { Log.Error("Fail to add listener: " + e.Message); }
    }

    public void Remove(T listener)
    {
        if (!Listeners.Remove(listener)) Log.Error("Fail to remove listener: Listener not found!");
    }

    public void Reset()
    {
        Listeners.Clear();
        Now = 0;
    }
}

/// Thins out effects on weaker settings.
public static class EffectQualityManager
{
    static readonly ShowLevel<IEffectQualityListener> level = new(static (l, now) => l.OnEnableShowLevelChange(now));

    public static List<IEffectQualityListener> m_sLisEffectQualityListeners => level.Listeners;
    public static int m_sINowEnableShowLevel => level.Now;

    public static int GetNowEnableShowLevel() => level.Now;
    public static void SetEnableShowLevel(int iEnableShowLevel) => level.Set(iEnableShowLevel);
    public static void ForceUpdateEnableShowLevel() => level.TellAll();
    public static void AddEffectQualityListener(IEffectQualityListener listener) => level.Add(listener);
    public static void RemoveEffectQualityListener(IEffectQualityListener listener) => level.Remove(listener);

    [ResetStatics]
    static void Reset() => level.Reset();
}

/// Thins out scenery on weaker settings.
public sealed class DecorationQualityManager : Component
{
    static readonly ShowLevel<IDecorationQualityListener> level = new(static (l, now) => l.OnEnableShowLevelChange(now));

    public static List<IDecorationQualityListener> m_sLisDecorationQualityListeners => level.Listeners;
    public static int m_sINowEnableShowLevel => level.Now;

    public static int GetNowEnableShowLevel() => level.Now;
    public static void SetEnableShowLevel(int iEnableShowLevel) => level.Set(iEnableShowLevel);
    public static void ForceUpdateEnableShowLevel() => level.TellAll();
    public static void AddDecorationQualityListener(IDecorationQualityListener listener) => level.Add(listener);
    public static void RemoveDecorationQualityListener(IDecorationQualityListener listener) => level.Remove(listener);

    [ResetStatics]
    static void Reset() => level.Reset();
}

/// Keeps its object on only while the flag of the present show level is set. It listens while the object is off, too.
public abstract class QualitySettingItem : Component
{
    public const int Levels = 6;

    public bool[] m_ArrEnableShow = [true, true, true, true, true, true];
    /// The last level received.
    public int m_iEnableShowLevel;
    /// Whether a change of level may switch the object on.
    public bool m_ShowImmediate = true;

    /// The upper level of each step.
    private protected abstract int[] Steps { get; }
    private protected abstract void Listen();
    private protected abstract void StopListening();

    public override void OnCreate()
    {
        HideIfUnwanted();
        Listen();
    }

    public override void OnEnable() => HideIfUnwanted();
    public override void OnDestroy() => StopListening();

    void HideIfUnwanted()
    {
        if (!IsEnableShowLevel(m_iEnableShowLevel)) gameObject.SetActive(false);
    }

    public int GetEnableShowLevel() => m_iEnableShowLevel;

    public void OnEnableShowLevelChange(int iEnableShowLevel)
    {
        if (!IsLegalLevel(iEnableShowLevel)) return;
        m_iEnableShowLevel = iEnableShowLevel;
        if (!IsEnableShowLevel(iEnableShowLevel)) gameObject.SetActive(false);
        else if (m_ShowImmediate) gameObject.SetActive(true);
    }

    public bool IsLegalLevel(int iLevel) => iLevel is >= 0 and < Levels;
    public bool IsEnableShowLevel(int iLevel) => IsLegalLevel(iLevel) && iLevel < m_ArrEnableShow.Length && m_ArrEnableShow[iLevel];

    public void SetEnableShowLevel(int iLevel, bool bEnable)
    {
        if (IsLegalLevel(iLevel) && iLevel < m_ArrEnableShow.Length) m_ArrEnableShow[iLevel] = bEnable;
    }

    public int GetStepNo(int iLevel) => Array.FindIndex(Steps, last => iLevel <= last) is >= 0 and var step ? step : Steps.Length - 1;
    public bool IsLegalStep(int iStep) => iStep >= 0 && iStep < Steps.Length;

    public void SetEnableShowStep(int iStep, bool bEnable)
    {
        foreach (int level in LevelsOf(iStep)) SetEnableShowLevel(level, bEnable);
    }

    public bool IsEnableShowStep(int iStep) => LevelsOf(iStep).Any(IsEnableShowLevel);

    IEnumerable<int> LevelsOf(int step)
    {
        if (!IsLegalStep(step)) yield break;
        for (int level = step == 0 ? 0 : Steps[step - 1] + 1; level <= Steps[step]; level++) yield return level;
    }

    /// Shown from that step on, or in that step alone. Takes effect with the next change.
    public void SetQuality(int iStep, bool bCompatible)
    {
        if (!IsLegalStep(iStep)) return;
        Array.Clear(m_ArrEnableShow);
        for (int step = iStep; step < (bCompatible ? Steps.Length : iStep + 1); step++) SetEnableShowStep(step, true);
    }
}

public sealed class EffectQualitySettingItem : QualitySettingItem, IEffectQualityListener
{
    public static readonly int[] m_sArrQualityLevelStep = [1, 3, 5];

    private protected override int[] Steps => m_sArrQualityLevelStep;
    private protected override void Listen() => EffectQualityManager.AddEffectQualityListener(this);
    private protected override void StopListening() => EffectQualityManager.RemoveEffectQualityListener(this);
}

public sealed class DecorationQualitySettingItem : QualitySettingItem, IDecorationQualityListener
{
    public static readonly int[] m_sArrQualityLevelStep = [0, 1, 2, 3, 4, 5];

    private protected override int[] Steps => m_sArrQualityLevelStep;
    private protected override void Listen() => DecorationQualityManager.AddDecorationQualityListener(this);
    private protected override void StopListening() => DecorationQualityManager.RemoveDecorationQualityListener(this);
}

/// Leaves only the important parts of an effect in a battle, whatever the level.
public sealed class RPG_ParticleLod : Component
{
    public GameObject[] importantHigh = [], importantMiddle = [], importantLow = [];

    public override void OnCreate()
    {
        if (LevelStartor.Get()?.domain is not { } domain) return;
        if (domain is not (LevelStartor.EDomain.Battle or LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.TeamUpGuide)) return;
        foreach (var part in importantMiddle.Concat(importantLow))
            if (part != null) part.SetActive(false);
    }
}
