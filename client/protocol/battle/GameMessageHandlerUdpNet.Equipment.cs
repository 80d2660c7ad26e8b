using static Client.GameInsideMessageType;

namespace Client;

/// Heroes, weapons and pets of seats.
public partial class GameMessageHandlerUdpNet
{
    // ---- heroes

    /// Any seat's hero. Whoever is not there yet comes with it.
    public void HandleEquipRoleNotice(byte[] pMsg)
    {
        Log.Info("HandleGetUserRoleNotice-=-=-=-=");
        var notice = Read<EquipRoleNotice>(pMsg);
        int seat = notice.cPos;
        if (NodeAt(seat) is not { } node) return;
        node.m_userRole = notice;
        node.m_iCurRoleId = notice.usRoleID;
        Log.Info($"roleId:{notice.usRoleID},weaponId:{notice.usWeaponID},roleLevel:{notice.ucRoleLevel},WingLevel:{notice.ucWingLevel}");
        if (IsMySeat(seat) && notice.iUserID == myPlayerNode!.m_iUserID) ZERER_GlobalData.curSelectHeroId = notice.usRoleID;
        node.m_iWingLevel = notice.ucWingLevel;
        node.curEquipWeaponLevel = notice.ucWeaponLevel;
        if (CharacterAt(seat) != null || GamePlayerManager.Get()?.IsComing(seat) == true) ComeAnew(node, notice.usWeaponID);
        else
        {
            bool hasLostBody = IsMySeat(seat) && node.m_bAlreadySitedown;       // it could not be made
            if (hasLostBody || node is { m_iCurExpLevel: > 0, m_iDisplayPos: <= 7 } && !IsMySeat(seat) && !tableItem!.m_bNewerGuiding)
            {
                node.m_bAlreadySitedown = true;
                node.m_iEnterTime = Seconds;
                Tell(ADD_AIRCRAFT, seat);
            }
            node.CalculateHitFrameAddSpeed();
        }
        Tell(EQUIP_ROLE_NOTICE, notice);
    }

    public void HandleEquipRoleRes(byte[] pMsg) => HandleEquipRoleResStatic(Read<EquipRoleRes>(pMsg));

    public static void HandleEquipRoleResStatic(EquipRoleRes answer)
    {
        Log.Info("HandleGetUserRoleRes-=-=-=-=");
        if (answer.cResult != 0)
        {
            Log.Error("房间内更换角色失败 错误码：" + answer.cResult);
            return;
        }
        if (RoomLogic.At(answer.cPos) is not ZERER_GamePlayerNode node) return;
        node.m_iCurRoleId = node.m_userRole.usRoleID = answer.usRoleID;
        node.m_userRole.ucRoleLevel = node.m_userRole.cRoleLevel = answer.ucRoleLevel;      // clones go by the second
        node.curEquipWeaponLevel = node.m_userRole.ucWeaponLevel = answer.ucWeaponLevel;
        node.m_iWingLevel = node.m_userRole.ucWingLevel = answer.ucWingLevel;
        Log.Info($"HandleGetUserRoleRes-=-=-=-= roleId:{answer.usRoleID},iPos:{answer.cPos},weaponId:{answer.usWeaponID},roleLevel:{answer.ucRoleLevel},WingLevel:{answer.ucWingLevel}");
        if (node == GDUtil.myPlay) (ZERER_GlobalData.curSelectHeroId, ZERER_GlobalData.curEquipWeaponId) = (answer.usRoleID, answer.usWeaponID);
        ComeAnew(node, answer.usWeaponID);
        BattleLink.Tell(EQUIP_ROLE_RES, answer);
    }

    /// Another hero is another body, at the same place. The one before may still be loading.
    static void ComeAnew(ZERER_GamePlayerNode node, int weapon)
    {
        int seat = node.m_iTableNumExtra;
        if (GamePlayerManager.Get() is not { } players) return;
        if (players.GetCharacterByPos(seat) is { } before)
        {
            ZERER_GlobalData.posForChangeHero[seat] = before.GetBodyPos();
            players.RemovePlayerWithOutAvatar(seat);
        }
        else if (!players.IsComing(seat)) return;
        Equip(node, weapon);
        Log.Info($"创建角色的roleId:{node.m_iCurRoleId},level:{node.m_userRole.ucRoleLevel}");
        players.AddCharacterGeneralInfo(new CharacterGeneralInfo
        {
            m_iUserId = node.m_iUserID,
            m_iVirtualPos = 1,
            m_bSelfControl = node == GDUtil.myPlay,
            m_iPos = seat,
            m_iMaxBlood = node.m_iRpgMaxHp,
            m_iBlood = node.m_iRpgCurHp,
            m_iRoleId = node.m_iCurRoleId,
            m_iRoleLevel = node.m_userRole.ucRoleLevel,
        });
    }

    // ---- weapons

    static void Equip(ZERER_GamePlayerNode node, int weapon)
    {
        if (node.m_equipmentWeapons is [var inUse, ..]) inUse.sPropID = (short)weapon;
        node.curEquipWeaponId = weapon;
    }

    /// What an animation sets off depends on the weapon.
    static void ShowWeapon(int seat)
    {
        if (GamePlayerManager.Get()?.GetCharacterByPos(seat) is not { } character) return;
        character.InitWeapon();
        character.ClearEventTimeLine();
        character.UpdateEventTimeline();
    }

    public void HandleUseEquipmentReq(byte[] pMsg)
    {
        Log.Info("HandleUseEquipmentReq");
        var answer = Read<UseEquipmentReq>(pMsg);
        if (answer.cErrorType == 0 && NodeAt(answer.cPos) is { m_equipmentWeapons.Count: > 0 } node) node.curEquipWeaponLevel = answer.ucWeaponLevel;
        HandleUseEquipmentReqStatic(answer);
    }

    public static void HandleUseEquipmentReqStatic(UseEquipmentReq answer)
    {
        var node = RoomLogic.At(answer.cPos) as ZERER_GamePlayerNode;
        bool mine = node != null && node == GDUtil.myPlay;
        if (mine) node!.OnEquipmentAnswer(answer.cErrorType == 0);
        if (answer.cErrorType != 0)
        {
            Log.Error("房间内装备武器失败 错误码：" + answer.cErrorType);
            return;
        }
        if (node is not { m_equipmentWeapons: [var inUse, ..] }) return;
        inUse.sPropID = (short)answer.iWillUseEquipmentID;
        if (mine) ZERER_GlobalData.curEquipWeaponId = node.curEquipWeaponId = inUse.sPropID;
        ShowWeapon(answer.cPos);
        BattleLink.Tell(EQUIP_WEAPON_RES, answer);
    }

    public void HandleUseEquipmentNotice(byte[] pMsg)
    {
        Log.Info("HandleUseEquipmentNotice");
        int offset = 0;
        var notice = XConvert.ToObject<UseEquipmentNotice>(pMsg, ref offset, true);
        if (NodeAt(notice.cPos) is not { } node) return;
        var weapons = new List<UserWeapon>();
        for (int i = 0; i < notice.usEquipmentNum && offset < pMsg.Length; i++) weapons.Add(XConvert.ToObject<UserWeapon>(pMsg, ref offset, true));
        node.m_equipmentWeapons = weapons;
        if (IsMySeat(notice.cPos) && notice.iUserID == node.m_iUserID && weapons is [var inUse, ..])
        {
            ZERER_GlobalData.curEquipWeaponId = node.curEquipWeaponId = inUse.sPropID;
            Log.Info("HandleUseEquipmentNotice weaponId:" + inUse.sPropID);
        }
        ShowWeapon(notice.cPos);
    }

    public void HandleUnlockWeaponNotice(byte[] pMsg)
    {
        int offset = 0;
        var notice = XConvert.ToObject<UnlockWeaponRes>(pMsg, ref offset, true);
        if (notice.cResult == 0) NodeAt(notice.cPos)?.UnlockWeapon(XConvert.ToObject<UserWeapon>(pMsg, ref offset, true));
    }

    // ---- pets

    /// The pet may attack. A monster that has died meanwhile leaves its place empty.
    public void HandleNewPetWantAtkRes(byte[] pMsg)
    {
        int offset = 0;
        var grant = XConvert.ToObject<NewPetWantAtkRes>(pMsg, ref offset, true);
        if (grant.cResult != 0 || CharacterAt(grant.cPos)?.m_followPet is not { } pet) return;
        var aims = new List<ZERER_BaseMonster?>();
        for (int i = 0; i < grant.ucFishNum && offset < pMsg.Length; i++)
        {
            var aim = XConvert.ToObject<UdpShotDeadFishInfoDef>(pMsg, ref offset, true);
            aims.Add(GameMonsterManager.Get()?.GetMonster(aim.iFishMainID, aim.cFishSubID));
        }
        pet.Attack(aims);
    }

    public void HandleNewPetAtkRes(byte[] pMsg)
    {
        var charge = Read<NewPetAtkRes>(pMsg);
        if (charge.cResult == 0) NodeAt(charge.cPos)?.SubMoney((long)charge.uiBetValue * charge.usPetAtkPower, "宠物攻击");
    }

    /// Another player's pet, in the place of the one before; one's own comes with the pack.
    public void HandleNewEquipedNotice(byte[] pMsg)
    {
        var notice = Read<NewPetEquipedNotice>(pMsg);
        if (IsMySeat(notice.cPos) || ZERER_Config.Get()?.petInfo.HasPet(notice.usPetID) != true || NodeAt(notice.cPos) is not { } node) return;
        if (node.GetUserPet(notice.usPetID) is { } known) known.cLevel = notice.cPetLevel;
        node.UpdatePetEquipState(notice.usPetID, 1, notice.cPetLevel);
    }
}
