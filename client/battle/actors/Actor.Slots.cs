namespace Client;

// Places on the body, and the effects that its makers set there. A place that is missing is the body itself.
public partial class Actor
{
    /// <summary>
    /// Two overloads, because the node holds some slots as objects and others as transforms.
    /// </summary>
    Transform? PlaceOf(GameObject? slot) => slot != null ? slot.transform : GetBodyTransform();
    Transform? PlaceOf(Transform? slot) => slot != null ? slot : GetBodyTransform();

    public Transform? FindSlot(string path) => GetBodyTransform()?.Find(path);
    public Transform? GetSlotCenter() => PlaceOf(referenceNode?.centerPos);
    public Transform? GetSlotAttacked() => GetSlotCenter();
    public Transform? GetSlotSkillPos() => PlaceOf(referenceNode?.skillPos);
    public Transform? GetBulletTargetSlot() => PlaceOf(referenceNode?.bulletTargetSlot);
    public Transform? GetSlotEffectBuff() => PlaceOf(referenceNode?.goEffectBuff);
    public Transform? GetSlotEffectBuffShort() => PlaceOf(referenceNode?.goEffectBuffShot);
    /// <summary>
    /// Null without a reference node, even if the body is there; a node that merely lacks this slot
    /// gives the body.
    /// </summary>
    public Transform? GetMonsterAttackedSlot() => m_referenceNode == null ? null : PlaceOf(m_referenceNode.attackPos0);
    public Transform? GetMonsterAttackedSlot1() => m_referenceNode == null ? null : PlaceOf(m_referenceNode.attackPos1);
    public Transform? GetMonsterAttackedSlot2() => m_referenceNode == null ? null : PlaceOf(m_referenceNode.attackPos2);
    /// <summary>
    /// Chooses between the first two attack slots; the third is never drawn. Null without a
    /// reference node.
    /// </summary>
    public GameObject? GetRandAttackPoint() => (World.Current.Random.Range(0, 2) == 1 ? GetMonsterAttackedSlot1() : GetMonsterAttackedSlot())?.gameObject;

    /// <summary>
    /// Without a centre this is the world's origin, not the body's position, so ask
    /// IsLostGameObject first where that matters.
    /// </summary>
    public Vector3 GetCenterPos() => referenceNode?.centerPos.Live?.transform.Position ?? default;
    public Vector3 GetPetFollowPos() => PlaceOf(referenceNode?.goFollowPos)?.Position ?? default;

    public void SetPetFollowPos(Vector3 position)
    {
        // Set relative to the slot's parent, while GetPetFollowPos answers in world space: the two
        // values differ as soon as the parent is away from the origin.
        if (m_referenceNode != null && m_referenceNode.goFollowPos != null) m_referenceNode.goFollowPos.transform.LocalPosition = position;
    }

    /// Where a clone stands.
    public GameObject? GetAvatarPosObj(int virtualSeat) => virtualSeat switch
    {
        0 => referenceNode?.goAvatarPosLeft.Live,
        2 => referenceNode?.goavatarPosRight.Live,
        3 => referenceNode?.goAvatarPosBack.Live,
        _ => null,
    };

    /// <summary>
    /// Also true for a node that is alive but has no centre.
    /// </summary>
    public bool IsLostGameObject() => m_referenceNode == null || m_referenceNode.centerPos == null;

    // ---- effects

    static void Show(GameObject? effect, bool visible)
    {
        if (effect != null) effect.SetActive(visible);
    }

    public void SetSlotShotEffectVisible(bool visible) => Show(referenceNode?.goEffectShot, visible);
    public void SetSlotShotKbEffectVisible(bool visible) => Show(referenceNode?.goEffectShotKB, visible);
    public void SetSlotEffectBuffVisible(bool visible) => Show(referenceNode?.goEffectBuff, visible);
    public void SetSlotEffectBuffShortVisible(bool visible) => Show(referenceNode?.goEffectBuffShot, visible);
    public void SetSelectCircleVisible(bool visible) => Show(referenceNode?.goEffSelectCircle, visible);
    public void SetNormalEffectVisible(bool visible) => Show(referenceNode?.goEffNormal, visible);
    public void SetDeadEffectVisible(bool visible) => Show(referenceNode?.goEffDead, visible);

    public void SetSlotShotEffectLookAt(Transform? target)
    {
        if (target != null && m_referenceNode != null && m_referenceNode.goEffectShot != null) m_referenceNode.goEffectShot.transform.LookAt(target.Position);
    }

    /// A boss in its second mode looks different, alive and dead.
    public void ChangeNormalDeadEffectMode(bool mode)
    {
        if (m_referenceNode == null) return;
        foreach (var effect in new[] { m_referenceNode.goEffNormal, m_referenceNode.goEffDead })
        {
            // The first child is the normal look and the second that of the second mode. An effect
            // with fewer than two has nothing to swap and stays as it is.
            if (effect == null || effect.transform.ChildCount < 2) continue;
            effect.transform.GetChild(0).gameObject.SetActive(!mode);
            effect.transform.GetChild(1).gameObject.SetActive(mode);
        }
    }
}
