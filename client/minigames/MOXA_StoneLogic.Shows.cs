/*
 * Stages the moments of a round in which stones leave the grid. A show starts its effects and
 * calls Lock with the moment to wait for; the matching end method then takes the stones off the
 * grid, tells the listener or the bar, and moves the round on. Clusters burst at once or, when
 * they pay much, light up first and burst in BurstLit; kill stones fly to the ore and free-spin
 * stones to the bar. The cluster being worked on is m_vcDispeLines[0] until CallBackBombAnimEnd
 * removes it. When free spins are won, GatherIcons and CloseIcons play the finale.
 */
using System.Collections;

namespace Client;

/// What a round shows while its next step waits: bursts and flights.
public partial class MOXA_StoneLogic
{
    /// <summary>
    /// AfterFlight is a little longer than FlightTime, so stones have normally landed when the lock
    /// ends; Leave sees to the rest.
    /// </summary>
    const float FlightTime = .8f, AfterFlight = .9f, ArcHeight = 200, BombTime = 1.6f, BombAfter = .5f, LightTime = .15f, RestOfBomb = 2;
    const float IconSize = 38.5f, IconsGone = .3f, BeforePanel = 3;
    /// <summary>
    /// Both lie above the depth of 20 that a stone has in its cell, so fliers pass in front of the
    /// grid.
    /// </summary>
    const int AnchorDepth = 40, WheelDepth = 80;
    const string Gathering = "chanrao";

    static readonly Vector3 SizeOfPlace = new(.5f, .5f, 1);

    string KillBomb => $"eff_stonebaozha{m_iCurLevel}_prefab";
    /// <summary>
    /// Level 1 has its own set and higher levels share the second: type 4 on level 3 gives
    /// eff_baoshi2_4_prefab.
    /// </summary>
    string StoneBomb(int type) => $"eff_baoshi{(m_iCurLevel > 1 ? 2 : 1)}_{type}_prefab";

    // ---- clusters

    void Burst(DispeLineDef cluster)
    {
        var stones = cluster.vcStones;
        // Kept in a field because CallBackBombAnimEnd picks its sound by it. Without a player node
        // it is 0, which means the small burst. The cluster must hold at least one stone.
        m_iDispeiLineWinTimes = MOXA_GamePlayerNode.GetInstance()?.GetLinWinTimes(stones[0].GetStoneType(), stones.Count) ?? 0;
        if (m_iDispeiLineWinTimes >= MOXA_Define.WIN_TIME_LV2)
        {
            LightUp(stones);
            return;
        }
        foreach (var stone in stones) Bursts.Play(StoneBomb(stone.GetStoneType()), m_pStoneLable.GetPosByRowCol(stone.m_iRow, stone.m_iCol), BombTime);
        // Only before the first cluster has gone; later small ones are heard just at their end.
        if (m_iCurDispeCnt == 0) MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BOMB_0);
        // Shorter than BombTime on purpose of the flow: the stones go while their bursts are still
        // playing.
        Lock(TIME.TM_BOMB_ANIM_END, BombAfter);
    }

    /// A big one: its cells light one by one, then all burst at once.
    void LightUp(List<MOXA_Stone> stones)
    {
        for (var i = 0; i < stones.Count; i++)
        {
            var stone = stones[i];
            // Run first ends whatever the stone was doing, its fall included, so the position must
            // be set by hand afterwards.
            stone.Run(new ActDelayTime(i * LightTime), new ActCallBack(stone, (_, lit) => Light((MOXA_Stone)lit!)));
            stone.transform.LocalPosition = m_pStoneLable.GetPosByRowCol(stone.m_iRow, stone.m_iCol);      // its fall may lack a frame
            if (i % 2 == 0) MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BOMB_0, i * LightTime);
        }
        // One step more than the last light needs: eight stones light from 0 to 1.05 seconds and
        // the lock ends at 1.2.
        Lock(TIME.TM_DispeLineAnim2_sche_1, stones.Count * LightTime);
    }

    /// <summary>
    /// Starts the glow without an end time; BurstLit gives it one. The systems are silenced and
    /// cleared, and only the gathering one runs again, looping until the burst.
    /// </summary>
    void Light(MOXA_Stone stone)
    {
        stone.Glow = Bursts.Play(StoneBomb(stone.GetStoneType()), stone.transform.LocalPosition);
        m_pStoneLable.ShowHighStoneBg(stone.m_iRow, stone.m_iCol, true);
        foreach (var system in stone.Glow?.Systems ?? [])
        {
            system.Stop(clear: true, withChildren: false);
            if (system.gameObject.Name != Gathering) continue;
            system.loop = true;
            system.Play(withChildren: false);
        }
    }

    void BurstLit()
    {
        foreach (var stone in m_vcDispeLines[0].vcStones)
        {
            if (stone.Glow is null) Light(stone);                       // the last ones, where frames are long
            // Also drops a light that was still pending, so a stone lit just above is not lit
            // twice.
            stone.Rest();
            if (stone.Glow is not { } glow) continue;
            foreach (var system in glow.Systems)
            {
                // The gathering system leaves its loop and plays out once, together with the
                // others.
                if (system.gameObject.Name.Contains(Gathering, StringComparison.Ordinal))
                {
                    system.Stop(withChildren: false);
                    system.loop = false;
                }
                system.Play(withChildren: false);
            }
            MOXA_Bursts.EndAfter(glow, RestOfBomb);
            // The burst now ends by its own time, and the stone can be used again without it.
            stone.Glow = null;
        }
        Lock(TIME.TM_BOMB_ANIM_END, BombAfter);
    }

    void CallBackBombAnimEnd()
    {
        Log.Info("===  OnDispeLine  === ");
        var cluster = m_vcDispeLines[0];
        // The count before this cluster picks the sound: 0 gives EFT_BOMB_1, 3 gives EFT_BOMB_4,
        // and from 4 on it stays at EFT_BOMB_5. A big cluster has its own.
        MOXA_Sound.PlayEffect(m_iDispeiLineWinTimes >= MOXA_Define.WIN_TIME_LV2 ? MOXA_Sound.SOUND_ID.EFT_BOMB_100
            : MOXA_Sound.SOUND_ID.EFT_BOMB_1 + Math.Min(m_iCurDispeCnt, MOXA_Sound.SOUND_ID.EFT_BOMB_5 - MOXA_Sound.SOUND_ID.EFT_BOMB_1));
        m_iCurDispeCnt++;
        // Told before the grid takes the stones, while type and count can still be read; the count
        // passed on starts at 1.
        Listener()?.CallBackDispeLine(cluster.vcStones[0].GetStoneType(), cluster.vcStones.Count, m_iCurDispeCnt);

        m_pStoneLable.RemoveAllHighStoneBg();
        m_pStoneLable.DispeLine(cluster);
        // The next cluster, if any, moves up to index 0.
        m_vcDispeLines.Remove(cluster);
        LockWaitAnim(Moment);
    }

    // ---- flights

    void Fly(MOXA_Stone stone, Vector3 to, int depth, params ReadOnlySpan<ActBase> beside)
    {
        var from = stone.transform.LocalPosition;
        // The curve's control point lies four fifths of the way across and ArcHeight above the
        // higher end: from (0, 0) to (100, 300) it is (80, 500).
        var over = new Vector3(float.Lerp(from.X, to.X, .8f), Math.Max(from.Y, to.Y) + ArcHeight, 0);
        stone.SetDepth(depth);
        stone.Flies = true;
        stone.Run(new ActBezierMove(from, over, to, true, FlightTime, ActBezierMove.Ease.Linear), new ActCallBack(stone, (_, arrived) => Arrive((MOXA_Stone)arrived!)));
        // Added after Run, which would have removed them.
        foreach (var action in beside) stone.m_actManager.AddToSpawn(action);
    }

    /// <summary>
    /// Only hides the stone and marks it as landed; the grid gets it back through Leave.
    /// </summary>
    void Arrive(MOXA_Stone stone)
    {
        Bursts.Play(KillBomb, stone.transform.LocalPosition, RestOfBomb);
        stone.Flies = false;
        stone.gameObject.SetActive(false);
    }

    /// Where frames are long, some have not arrived yet.
    void Leave(DispeLineDef group)
    {
        foreach (var stone in group.vcStones)
            if (stone.Flies) Arrive(stone);
        m_pStoneLable.DispeLine(group);
    }

    void LockFlight(TIME until)
    {
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_KILL_FLY);
        // Queued to sound as the stones land.
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_KILL_BOMB, FlightTime);
        Lock(until, AfterFlight);
    }

    /// The first flies for all of them.
    void FlyToOre()
    {
        Log.Info("Step  ===  ST_DISPE_KILL ===");
        // With no stone, or no ore waiting, there is nothing to watch and the end follows at once.
        if (m_dispeKill.vcStones is [var stone, ..] && m_pOreLable.GetWaitKillOre() is { } ore)
        {
            Fly(stone, ore.transform.LocalPosition, AnchorDepth, new ActRotateTo(FlightTime, new(0, 0, 360), true));
            LockFlight(TIME.TM_ORE_DISPE_ANIM_END);
        }
        else CallBackDispeOreAnimEnd();
    }

    void CallBackDispeOreAnimEnd()
    {
        // The number is taken before Leave hands the group to the grid. The whole group counts
        // against the ore, though one stone flew.
        if (m_dispeKill.vcStones.Count is > 0 and var number)
        {
            Leave(m_dispeKill);
            m_pOreLable.KillOre(number);
            Log.Info("===  OnDispeKill  === ");
            Listener()?.CallBackDispeKill(number);
        }
        Next(STATE.ST_RESET_POS, Moment);
    }

    void FlyToBar()
    {
        var stones = m_dispeFreeSpin.vcStones;
        var places = m_freeSpin.GetPlayList(stones.Count);
        // GetPlayList must not return more places than there are stones. Stones without a place do
        // not fly, but Leave removes them and SetShow counts them.
        for (var i = 0; i < places.Count; i++) Fly(stones[i], places[i].transform.LocalPosition, WheelDepth, new ActScaleTo(FlightTime, SizeOfPlace));
        if (places.Count > 0) LockFlight(TIME.TM_FREE_SPIN_END);
        else CallBackFreeSpinAnimEnd();
    }

    void CallBackFreeSpinAnimEnd()
    {
        if (m_dispeFreeSpin.vcStones.Count is > 0 and var number)
        {
            Leave(m_dispeFreeSpin);
            m_freeSpin.SetShow(number);
        }
        Next(STATE.ST_RESET_POS, Moment);
    }

    // ---- free spins are won

    /// The icons meet in the middle of their group; the bar glows there, and the panel tells the rest.
    void GatherIcons()
    {
        SoundManager.Get()?.PlayAudioItem("MOXE_FreeSpinEff");
        if (m_listener is MOXA_GameView view) view.AwaitSpins();
        // At least one icon must be open, as the first gives the position.
        var open = m_freeSpin.GetOpenFreeSpinList();
        var first = open[0].transform.LocalPosition;
        if (m_freeSpin.eff_endPos != null) m_freeSpin.eff_endPos.transform.LocalPosition = new(first.X + open.Count * .5f * IconSize, first.Y, 0);
        for (var i = 0; i < open.Count; i++)
        {
            var runner = open[i].m_actManager;
            runner.RemoveAllAction();
            // For three icons the end points are 38.5, 0 and -38.5, which brings neighbours one
            // IconSize apart together at the middle.
            runner.AddToSequnce(new ActBezierMove(Vector3.Zero, Vector3.Zero, new(((open.Count - 1) / 2f - i) * IconSize, 0, 0), true, FlightTime, ActBezierMove.Ease.Linear));
            // Hung on the first icon alone, so the routine starts once, after the move.
            if (i == 0) runner.AddToSequnce(new ActCallBack(null, (_, _) => StartRoutine(CloseIcons())));
        }
    }

    IEnumerator CloseIcons()
    {
        if (m_freeSpin.eff_endPos != null && m_freeSpin.effStartPos != null) m_freeSpin.effStartPos.LocalPosition = m_freeSpin.eff_endPos.transform.LocalPosition;
        if (m_freeSpin.eff_freespin != null)
        {
            // Switched off and on, because activating an object that is already active would not
            // restart it.
            m_freeSpin.eff_freespin.SetActive(false);
            m_freeSpin.eff_freespin.SetActive(true);
        }
        yield return new WaitSeconds(IconsGone);
        m_freeSpin.SetAllItemClose();
        yield return new WaitSeconds(BeforePanel);
        // Reached about 3.3 seconds after the icons have met, and only if the listener is the game
        // view.
        if (m_listener is MOXA_GameView view) view.AnnounceSpins();
    }
}
