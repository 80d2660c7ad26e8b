namespace Client;

/// What the client tells itself over the battle's key: bodies, statuses and cameras.
public class GameMessageHandlerUdpInside : GameMessageHandler
{
    const int MainBody = 1;

    Camera? m_effCamera;

    // ---- bodies

    /// Statuses bring more bodies of the same player; they stand at the places beside his own.
    public void AddPlayer(int seat, int virtualPos)
    {
        if (GDUtil.tableItem.m_ArrSPlayers.ElementAtOrDefault(seat) is not ZERER_GamePlayerNode node) return;
        Log.Info("创建角色的roleId:" + node.m_iCurRoleId);
        GamePlayerManager.Get()?.AddCharacterGeneralInfo(new CharacterGeneralInfo
        {
            m_iPos = seat, m_iVirtualPos = virtualPos, m_iUserId = node.m_iUserID, m_bSelfControl = seat == myPlayerNode!.m_iTableNumExtra,
            m_iMaxBlood = node.m_iRpgMaxHp, m_iBlood = node.m_iRpgCurHp, m_iRoleId = node.m_iCurRoleId, m_iRoleLevel = node.m_userRole.cRoleLevel,
        });
    }

    public void HandleAddPlayer(int seat) => AddPlayer(seat, MainBody);
    public void HandleRemovePlayer(int seat) => GamePlayerManager.Get()?.RemoveOtherPlayer(seat);
    public void HandleEscapeNoticeMsg(object? content) => InsideMsgUtil.SendInsideMsg(GameInsideMessageType.REMOVE_AIRCRAFT, content, globalParam!.m_strFishChildKey);
    public void HandleSetPauseFire(bool pause) => GamePlayerManager.Get()?.SetPause(myPlayerNode!.m_iTableNumExtra, pause);
    public void HandleClearSelfShot() => GameShotManager.Get()?.ClearSelfShot();

    /// {seat, status, ...}
    public void HandleAppearGunStatus(int[] values)
    {
        var (seat, status) = (values[0], values[1]);
        int clones = (EGunStatus)status switch
        {
            EGunStatus.GUNBASE_DOUBLESHOT_STATUS => 1,
            EGunStatus.GUNBASE_TRIBLESHOT_STATUS => 2,
            EGunStatus.GUNBASE_FOURSHOT_STATUS => 3,
            _ => 0,
        };
        foreach (int place in GamePlayerManager.ClonePlaces.Take(clones))
            if (GamePlayerManager.Get()?.GetCharacter(seat, place)?.IsNormal() != true) AddPlayer(seat, place);
        GamePlayerManager.Get()?.AddStatus(seat, status);
    }

    public void HandleRemoveGunStatus(int[] values) => GamePlayerManager.Get()?.RemoveStatus(values[0], values[1]);

    // ---- monsters: {main id, sub id, status}

    public void HandleAddFishSpeStatus(object[] items) => GameMonsterManager.Get()?.AddMonsterStatus((uint)(int)items[0], (uint)(int)items[1], (EFishSpeStatus)(int)items[2]);
    public void HandleRemoveFishSpeStatus(object[] items) => GameMonsterManager.Get()?.RemoveMonsterStatus((uint)(int)items[0], (uint)(int)items[1], (EFishSpeStatus)(int)items[2]);

    // ---- bosses

    public void HandleBossAppearState(object[] items)
    {
        if (Convert.ToInt32(items[0]) == 3) BossChangeCamera(false);
    }

    public void BossChangeCamera(bool close)
    {
        if (m_effCamera == null) m_effCamera = Camera.Main?.gameObject.GetComponentsInChildren<Camera>(true).Find(camera => camera.gameObject.Name == "EffectCamera");
        if (m_effCamera != null) m_effCamera.Enabled = !close;
    }

    /// {count, monster type}: the boss that has died begins its show.
    public void HandleSetBossPerformCount(object[] items)
    {
        if (GameMonsterManager.Get()?.GetBossMonsterByType(Convert.ToInt32(items[1])) is { } boss) ShowStage.Get()?.SetBlows(boss, Convert.ToInt32(items[0]));
    }

    public void HandleSocketLinkSuccess() { }
    public void HandleBullMessage(object? content) { }
}
