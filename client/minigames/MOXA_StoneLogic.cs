/*
 * Drives a round as a state machine. StartPlay takes the codes and, a moment later, calls Step,
 * which does the work of the current state, sets the next one and locks itself; the timer unlocks
 * it through OnTimer and calls Step again. A fill leads to kill stones, free spins or the search
 * for clusters, and burst clusters lead through ST_RESET_POS to the next fill. When no cluster is
 * left, the listener hears CallBackPlayEnd, or CallBackPassLevel if the ores are gone too. Init
 * comes first, since the steps work on the widgets that it hands over.
 */
namespace Client;

/// Who wants to know what becomes of a round.
public interface MOXA_IStLogicListener
{
    void CallBackDispeLine(int iStoneType, int iLineNum, int iCurDispeCnt);
    void CallBackDispeKill(int iNum);
    /// <summary>
    /// Comes when no cluster is left but ores are. The state is ST_STOP by then, so StartPlay is
    /// accepted from here.
    /// </summary>
    void CallBackPlayEnd();
    /// <summary>
    /// Comes in place of CallBackPlayEnd when no ore is left, after the stones were thrown out and
    /// their cells emptied.
    /// </summary>
    void CallBackPassLevel();
}

/// Plays one round of the cascade from the stones that the server chose: they fall, burst and fall again until nothing is
/// left to burst. Each step starts an animation and locks the next until that is over. It never sees money.
public partial class MOXA_StoneLogic : Component, IGCTimerEvent
{
    public enum STATE
    {
        ST_STOP, ST_FILL, ST_CLEAN_ANIM, ST_CLEAN, ST_MARK_DISPE, ST_DISPE_KILL, ST_DISPE_ANIM, ST_DISPE, ST_RESET_POS,
        ST_LV_END1, ST_LV_END2, ST_FREE_SPIN,
    }

    public enum TIME { TM_WAIT_ANIM_END, TM_BOMB_ANIM_END, TM_ORE_DISPE_ANIM_END, TM_DispeLineAnim2_sche_1, TM_FREE_SPIN_END }

    const float Moment = .01f;

    MOXA_WdtStone m_pStoneLable = null!;
    MOXA_WdtOre m_pOreLable = null!;
    MOXA_FreeSpins m_freeSpin = null!;
    MOXA_IStLogicListener? m_listener;

    /// What is left of the round's codes.
    internal readonly List<byte> m_vcStones = [];
    /// <summary>
    /// Mark fills it, ST_DISPE bursts its first entry, and once it is empty the gaps are closed.
    /// </summary>
    readonly List<DispeLineDef> m_vcDispeLines = [];
    /// <summary>
    /// Fill has both emptied and refilled, so they hold the stones found after the latest fill.
    /// </summary>
    readonly DispeLineDef m_dispeKill = new(), m_dispeFreeSpin = new();
    STATE m_iState;
    /// <summary>
    /// While true, Step returns 0 and leaves the state alone.
    /// </summary>
    bool m_bLockStep;
    int m_iCurLevel = 1, m_iCurDispeCnt, m_iDispeiLineWinTimes;
    GCTimer? m_GCTimer;
    MOXA_Bursts? bursts;

    /// <summary>
    /// Made on first use, so that Init, whose Stop kills the timers, also works before OnCreate has
    /// run.
    /// </summary>
    GCTimer Timer
    {
        get
        {
            if (m_GCTimer != null) return m_GCTimer;
            m_GCTimer = gameObject.AddComponent<GCTimer>();
            m_GCTimer.AddListen(this);
            return m_GCTimer;
        }
    }

    MOXA_Bursts Bursts => bursts ??= new(transform);

    public override void OnCreate() => _ = Timer;
    public override void OnFrame() => bursts?.OnFrame();
    public override void OnDestroy() => MOXA_Sound.Forget();

    public void Init(MOXA_WdtStone scriptStone, MOXA_WdtOre scriptwdtOre, MOXA_FreeSpins freespin)
    {
        (m_pStoneLable, m_pOreLable, m_freeSpin) = (scriptStone, scriptwdtOre, freespin);
        (m_iCurLevel, m_iCurDispeCnt, m_iDispeiLineWinTimes) = (1, 0, 0);
        Stop();
    }

    public void SetListener(MOXA_IStLogicListener listener) => m_listener = listener;
    /// <summary>
    /// Callbacks go through this and not through the field, so a listener that is gone is passed
    /// over.
    /// </summary>
    MOXA_IStLogicListener? Listener() => Alive(m_listener) ? m_listener : null;
    public STATE GetState() => m_iState;

    /// <summary>
    /// Copies the codes, because Fill removes the used ones and the caller's list must stay whole.
    /// </summary>
    public void SetStones(List<byte> vcStone)
    {
        m_vcStones.Clear();
        m_vcStones.AddRange(vcStone);
    }

    /// A round that still runs ends here, unheard.
    public void StartNewLv(int iNewLevel, int iOreLastNum, int iDispelMinNum)
    {
        Log.Info($"StartNewLv  ===  iNewLevel[ {iNewLevel} ]===");
        // Comes before the stones are cleared, so that no timer or routine of the old round acts
        // on stones that are gone.
        Stop();
        m_iCurLevel = iNewLevel;
        m_pStoneLable.CleanStone();
        m_pStoneLable.RemoveAllHighStoneBg();
        m_pStoneLable.ResetLevel(iNewLevel, iDispelMinNum);
        m_pOreLable.ResetLevel(iNewLevel, iOreLastNum);
        Bursts.Forget();
        Bursts.Template(KillBomb);
    }

    void Stop()
    {
        MOXA_Sound.Forget();
        m_iState = STATE.ST_STOP;
        m_bLockStep = false;
        m_vcDispeLines.Clear();
        Timer.KillAllTimer();
        StopAllRoutines();
        m_freeSpin.SetAllItemClose();
    }

    public void StartPlay(List<byte> vcStone)
    {
        // A round that still runs is not disturbed: the call is dropped and its codes are not
        // taken.
        if (m_iState != STATE.ST_STOP) return;
        m_iCurDispeCnt = 0;
        SetStones(vcStone);
        m_vcDispeLines.Clear();
        m_iState = m_pStoneLable.GetStoneNum(true) > 0 ? STATE.ST_CLEAN_ANIM : STATE.ST_FILL;
        // The delay runs on MOXA_Tools and can outlast this component, hence the check before
        // Step.
        if (MOXA_Tools.m_instance is { } tools) tools.WaitForSec(Moment, () => { if (this != null) Step(); });
        else Log.Error("No round begins without MOXA_Tools in the scene");
    }

    // ---- one step after another

    /// 0 while an animation runs, -1 when the stones have run out.
    public int Step()
    {
        if (m_bLockStep) return 0;
        // ST_STOP and ST_DISPE_ANIM have no case: Step then does nothing and returns 1.
        switch (m_iState)
        {
            case STATE.ST_FILL: return Fill();
            case STATE.ST_CLEAN_ANIM: Sweep(STATE.ST_CLEAN); break;
            case STATE.ST_CLEAN:
                m_pStoneLable.CleanStone();
                Next(STATE.ST_FILL, 0);
                break;
            case STATE.ST_MARK_DISPE: Mark(); break;
            case STATE.ST_DISPE_KILL: FlyToOre(); break;
            case STATE.ST_FREE_SPIN: FlyToBar(); break;
            case STATE.ST_DISPE:
                Log.Info("Step  ===  ST_DISPE ===");
                // One cluster bursts per step, so each gets its own animation and place for its
                // win.
                if (m_vcDispeLines.Count == 0) Next(STATE.ST_RESET_POS, 0);
                else Burst(m_vcDispeLines[0]);
                break;
            case STATE.ST_RESET_POS:
                Log.Info("Step  ===  ST_RESET_POS ===");
                // First the stones change cells, then they fall on screen towards the new ones.
                // The wait is 0, as Fill measures the falls again and waits for them.
                m_pStoneLable.ResetPosAfterDispe();
                m_pStoneLable.ResetStoneUIPos(true);
                Next(STATE.ST_FILL, 0);
                break;
            case STATE.ST_LV_END1: Sweep(STATE.ST_LV_END2); break;
            case STATE.ST_LV_END2: EndLevel(); break;
        }
        return 1;
    }

    void Next(STATE state, float wait)
    {
        m_iState = state;
        LockWaitAnim(wait);
    }

    public void LockWaitAnim(float fWaitAnimTime) => Lock(TIME.TM_WAIT_ANIM_END, fWaitAnimTime);

    void Lock(TIME until, float wait)
    {
        Timer.SetTimer((int)until, wait, 1);
        m_bLockStep = true;
    }

    public virtual void OnTimer(int iTimerID)
    {
        switch ((TIME)iTimerID)
        {
            case TIME.TM_WAIT_ANIM_END:
                m_bLockStep = false;
                Step();
                break;
            // Only the plain wait unlocks here; the other timers go to their own handlers and
            // leave the lock as it is.
            case TIME.TM_BOMB_ANIM_END: CallBackBombAnimEnd(); break;
            case TIME.TM_ORE_DISPE_ANIM_END: CallBackDispeOreAnimEnd(); break;
            case TIME.TM_DispeLineAnim2_sche_1: BurstLit(); break;
            case TIME.TM_FREE_SPIN_END: CallBackFreeSpinAnimEnd(); break;
        }
    }

    int Fill()
    {
        m_vcDispeLines.Clear();
        // FillStone only reads the codes; the used ones are removed below. An empty grid of 4 by 4
        // with its row above takes 20.
        var used = m_pStoneLable.FillStone(m_vcStones);
        if (used < 0)
        {
            // The codes ran out: no timer is set, so no further step follows.
            MOXA_GameGlobalParams.SmallGameQuit();
            return -1;
        }
        m_vcStones.RemoveRange(0, used);
        Log.Info($"Step  ===  ST_FILL ===m_vcStones.size()[{m_vcStones.Count}]");
        var fall = m_pStoneLable.ResetStoneUIPos(true);
        // The fall of the grid is the base delay of the row above, so the time returned for that
        // row covers both.
        LockWaitAnim(m_pStoneLable.ResetTopStoneUIPos(true, fall));
        var (kills, spins) = (m_pStoneLable.FindKillStone(m_dispeKill), m_pStoneLable.FindFreeSpin(m_dispeFreeSpin));
        // Kill stones go before free spins, and both before clusters: 2 kill stones and 1 free
        // spin give ST_DISPE_KILL.
        m_iState = kills > 0 ? STATE.ST_DISPE_KILL : spins > 0 ? STATE.ST_FREE_SPIN : STATE.ST_MARK_DISPE;
        return 1;
    }

    /// The old stones leave.
    void Sweep(STATE next)
    {
        Log.Info($"Step  ===  {m_iState} ===");
        // The wait is as long as the throw; only then does ST_CLEAN or ST_LV_END2 empty the cells.
        Next(next, m_pStoneLable.CleanStoneAnim());
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_CLEAN_TABLE);
    }

    void Mark()
    {
        Log.Info("Step  ===  ST_MARK_DISPE ===");
        // Clusters are asked for before ores, so a cascade plays to its end even when the last ore
        // has fallen.
        m_pStoneLable.FindDispeLineAll(m_vcDispeLines);
        if (m_vcDispeLines.Count > 0) Next(STATE.ST_DISPE, 0);
        else if (m_pOreLable.GetCurLvOreNum() == 0) Next(STATE.ST_LV_END1, 0);
        else
        {
            // Set before the listener is called, because StartPlay refuses any other state.
            m_iState = STATE.ST_STOP;
            OnStop();
        }
    }

    // ---- the ends

    void EndLevel()
    {
        Log.Info("Step  ===  ST_LV_END2 ===");
        m_pStoneLable.CleanStone();
        m_freeSpin.SetAllItemClose();
        m_iState = STATE.ST_STOP;
        Log.Info($"===  OnPassLevel  === m_vcStones.size():{m_vcStones.Count}");
        Listener()?.CallBackPassLevel();
        // The listener may have destroyed the stones' widget while it handled the passed level.
        if (m_pStoneLable != null) m_pStoneLable.DeleteStoneCache();
    }

    void OnStop()
    {
        Log.Info($"===  OnStop  === m_vcStones.size():{m_vcStones.Count}");
        Listener()?.CallBackPlayEnd();
        if (this == null) return;
        if (m_freeSpin.IsOpenShowFreeSpingStartWindow()) GatherIcons();
        else m_freeSpin.SetAllItemClose();
    }

    /// Where a cluster's win rises: at its stone with the most neighbours.
    public Vector3 GetCurDispeLinePosWork()
    {
        // Zero when no cluster waits or the first one has no stones.
        if (m_vcDispeLines is not [{ vcStones: { Count: > 0 } stones }, ..]) return Vector3.Zero;
        // Neighbours are stones one row or one column away. In a row of three the counts are 1, 2
        // and 1, so the middle one is taken; among equals the first found wins.
        return stones.MaxBy(stone => stones.Count(other => Math.Abs(other.m_iRow - stone.m_iRow) + Math.Abs(other.m_iCol - stone.m_iCol) == 1))!.transform.Position;
    }
}
