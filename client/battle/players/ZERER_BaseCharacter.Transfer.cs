using System.Collections;

namespace Client;

// Away from here: the whole company goes along.
public partial class ZERER_BaseCharacter
{
    const int Vanishes = 18, Arrives = 40;

    public bool m_bIsTransfer;
    public Vector3 m_vec3TransPos;
    public int m_iTransferStatusTime;

    public void Transmit()
    {
        StopMove();
        SetMoveSpeed(0);
        ShowShortBuff(EActorShortBuffType.TransferIn, true);
        (m_bIsTransfer, m_iTransferStatusTime) = (true, 0);
        PlayOwn("sound_skill_tp_in");
    }

    public void UpdateTransfer()
    {
        if (!m_bIsTransfer) return;
        if (m_iTransferStatusTime == Vanishes)
        {
            ShowCompany(false);
            m_followPet?.TransferToStart();
        }
        else if (m_iTransferStatusTime == Arrives) TransferEnd();
        m_iTransferStatusTime++;
    }

    void ShowCompany(bool show)
    {
        SetBodyBaseVisible(show);
        SetSlotEffectBuffVisible(show);
        SetShadowOn(show);
    }

    public bool IsTransferCanceable() => m_bIsTransfer && m_iTransferStatusTime < Vanishes;

    public void CancelTransfer()
    {
        ShowShortBuff(EActorShortBuffType.TransferIn, false);
        m_bIsTransfer = false;
        SoundManager.Get()?.StopEffect("sound_skill_tp_in");
        SetMoveSpeed(mMoveSpeed);
    }

    public void TransferEnd()
    {
        m_vec3TransPos = ZERER_Config.Need().roomInfo.GetTransferPos(ZERER_GlobalData.m_serverRoomType);
        if (GameMonsterManager.Get() is { isTpNotBoss: true } field)
        {
            m_vec3TransPos = field.notBossTpPos;
            field.isTpNotBoss = false;
        }
        TransferTo(m_vec3TransPos);
        ShowShortBuff(EActorShortBuffType.TransferOut, true);
        ChangeAttackTarget(null);
    }

    public void TransferTo(Vector3 destination)
    {
        JumpTo(destination);
        if (!m_bSelf) return;
        Report(destination, 1);
        LevelStartor.Get()?.StartRoutine(WaitForOut());
    }

    IEnumerator WaitForOut()
    {
        yield return new WaitSeconds(1);
        TransferOut();
    }

    public void TransferOut()
    {
        if (!IsMainBody || IsBodyNull()) return;
        ShowCompany(true);
        m_bIsTransfer = false;
        ChangeStatus(CharacterStatusEnum.IDLE);
        SetMoveSpeed(mMoveSpeed);
        foreach (var clone in Clones)
            if (GetAvatarPosObj(clone.m_iVirtualPos) is { } anchor) clone.TransferTo(anchor.transform.Position);
        m_followPet?.TransferToEnd(m_followPet.GetPetInitPos());
        PlayOwn("sound_skill_tp_out");
    }
}
