namespace Tests.Battle;

/// The battle server's part in the death of a bomb monster, or of a boss.
static class Kills
{
    /// Says how many explosions there are and what each pays, and then the kill itself.
    public static void Kill(this BattleWorld battle, ZERER_BaseMonster monster, params int[] bets)
    {
        var notice = new KillSpecialFishNoticeDef
        {
            cSubMsgType = 1, cPos = (byte)battle.Me.m_iTableNumExtra, cSubID = (byte)monster.m_iSubId, cFishKind = 3, iMainID = monster.m_iMainId, iFishGold = (uint)bets.Sum(),
        };
        notice.iFishValues1[0] = bets.Length;
        bets.CopyTo(notice.iFishValues2, 0);
        battle.Receive(252, notice);
        battle.Receive(6, Result(battle, [monster], 0), UdpShotDeadFishInfoDef.Of(monster));
    }

    static UdpShotNetReqDef Result(BattleWorld battle, ZERER_BaseMonster[] victims, uint bomb) => new()
    {
        cPos = (byte)battle.Me.m_iTableNumExtra, cFishNum = (byte)victims.Length, usBetValue = 1, uiNumbFishMainID = bomb, cType = 1,
    };

    /// Answers explosions as a server would: all whom they touch die, and whom they draw to themselves everybody hears.
    public static int Answer(this BattleWorld battle, int from)
    {
        for (; from < battle.Sent.Count; from++)
        {
            var (type, bytes) = battle.Sent[from];
            if (type == 252 && bytes[1] == 242) battle.Server.HandleNetMsg(type, bytes, bytes.Length, "");
            if (type != 252 || bytes[1] != 68) continue;
            int offset = 0;
            var bomb = XConvert.ToObject<PerformBombReq>(bytes, ref offset, true);
            var victims = Enumerable.Range(0, bomb.cFishCount).Select(_ => XConvert.ToObject<UdpShotDeadFishInfoDef>(bytes, ref offset, true)).ToArray();
            battle.Receive(68, [Result(battle, new ZERER_BaseMonster[victims.Length], bomb.iMainID), .. victims]);
        }
        return from;
    }
}
