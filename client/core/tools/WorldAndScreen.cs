/*
 * Carries positions from the 3D world to the interface and back, and uses them to place names,
 * bars, titles and the boss window's hand. Points of the world are seen through Camera.Main,
 * interface points through UIManager.UI_CAMERA. The update methods take a unit's body position,
 * add a height and go through World3DPosToAnchored2DPos or World3DPosToUIPos; they keep nothing
 * between calls except what they write to the scene objects. The methods at the end shift one
 * object so that it lines up with another.
 */
namespace Client;

/// Between things in the world and things of the interface.
public static partial class Util
{
    /// A seat in a high-rate round carries its signs higher.
    const float HighRateLift = 100;
    /// <summary>
    /// In units of the world, measured between the bodies of hunter and boss; exactly 10 still
    /// counts as near.
    /// </summary>
    const float SkillButtonRange = 10;

    /// <summary>
    /// The seat is an index into the table's players and must lie within that array. An empty seat,
    /// or a node of another type, counts as not high-rate.
    /// </summary>
    static bool IsInHighRate(int seat) => GDUtil.tableItem.m_ArrSPlayers[seat] is ZERER_GamePlayerNode { isInHighRateStatus: true };

    // ---- projections

    /// In units of the panel, measured from its middle.
    public static Vector2 World3DPosToAnchored2DPos(Vector3 world3DPos, RectTransform localRectTrasform, float offsetX, float offsetY)
    {
        if (Camera.Main is not { } eye) return default;
        var seen = eye.WorldToViewport(world3DPos);
        var size = localRectTrasform.sizeDelta;
        // The viewport runs from 0 to 1 and the panel from its middle. For a panel of 1920 by 1080
        // a point seen at (0.75, 0.5) gives 1440 - 960 = 480 and 540 - 540 = 0. Without a main
        // camera the answer is (0, 0), which is the middle itself.
        return new(seen.X * size.X - size.X / 2 + offsetX, seen.Y * size.Y - size.Y / 2 + offsetY);
    }

    /// The offsets are units of the world.
    public static Vector2 World3DPosToUIPos(Vector3 world3DPos, RectTransform localRectTransform, float offsetX, float offsetY)
    {
        if (Camera.Main is not { } eye) return default;
        // The offset is added before projecting, so under a perspective camera it looks smaller on
        // distant things; in World3DPosToAnchored2DPos it is the same at any distance.
        var screen = eye.WorldToScreen(world3DPos + new Vector3(offsetX, offsetY, 0));
        localRectTransform.ScreenToLocal(new(screen.X, screen.Y), UIManager.UI_CAMERA, out var local);
        return local;
    }

    /// <summary>
    /// Tests only the point at the rectangle's position, not its edges or whether it is active. The
    /// lower limits belong to the screen and the upper ones do not: at a width of 1920, x = 1920 is
    /// outside.
    /// </summary>
    public static bool IsRectTransformVisible(RectTransform rectTransform)
    {
        var s = RectTransform.WorldToScreen(rectTransform.Position, UIManager.UI_CAMERA);
        return s.X >= 0 && s.X < World.Current.Display.Width && s.Y >= 0 && s.Y < World.Current.Display.Height;
    }

    public static Vector3 ClampPosInCircle(Vector3 circleCenter, Vector3 targetPos, float maxRadius)
    {
        var way = targetPos - circleCenter;
        // With centre (0, 0, 0), target (30, 0, 40) and radius 10, the length is 50 and the result
        // (6, 0, 8). A target on the centre is returned before Normalize, which has no direction
        // to give for a zero vector.
        return way.Length() <= maxRadius ? targetPos : circleCenter + Vector3.Normalize(way) * maxRadius;
    }

    public static Vector2 GetMonsterPos(ZERER_BaseMonster? m_monsterInfo, RectTransform m_parentPanelRect)
    {
        if (m_monsterInfo?.monsterInfo is not { } row) return default;
        var offset = row.GetSelectedOffset();
        return World3DPosToAnchored2DPos(m_monsterInfo.GetBodyPos() + new Vector3(offset.X, offset.Y, 0), m_parentPanelRect, 0, 0);
    }

    // ---- signs that go with units, placed anew in every frame

    public static void UpdateCharacterPanelPos(ZERER_BaseCharacter m_characterInfo, RectTransform m_itemRect, RectTransform? m_parentPanelRect)
    {
        if (m_parentPanelRect == null) return;
        // Rounded to whole units before the lift is added; the lift is whole too, so the sign
        // still lands on whole units.
        var p = Whole(World3DPosToAnchored2DPos(m_characterInfo.GetBodyPos() + new Vector3(0, 3.3f, 0), m_parentPanelRect, 0, 0));
        m_itemRect.anchoredPosition = IsInHighRate(m_characterInfo.m_iPos) ? p + new Vector2(0, HighRateLift) : p;
    }

    public static void UpdateMonsterPanelPos(ZERER_BaseMonster mMonster, RectTransform m_itemRect, RectTransform? m_parentPanelRect)
    {
        if (m_parentPanelRect == null) return;
        m_itemRect.anchoredPosition = World3DPosToAnchored2DPos(mMonster.GetBodyPos() + new Vector3(0, mMonster.monsterInfo.hpHeight, 0), m_parentPanelRect, 0, 0);
    }

    public static void UpdateUITitlePos(int mPlayerPos, GameObject? mTitleObj, RectTransform titleRect, RectTransform parentRect, float mVerticalDis)
    {
        const float UnitsAside = -6.2931175f;      // for each unit between the two hunters
        if (mTitleObj == null) return;
        var hunter = GamePlayerManager.Get()?.GetCharacterByPos(mPlayerPos);
        // Set before the early return, so the title disappears when its hunter or the camera is
        // gone and comes back once both are there.
        mTitleObj.SetActive(hunter != null && Camera.Main != null);
        if (hunter is null || Camera.Main == null) return;

        float aside = 0;
        if (mPlayerPos != GDUtil.myPlay.m_iTableNumExtra)
        {
            if (GamePlayerManager.Get()?.GetSelfCharacter() is not { } self) return;
            // A hunter 2 units to the right of the player's own gets 2 * -6.29, so the title moves
            // about 12.6 units to the left. The player's own title is not shifted.
            aside = (hunter.GetBodyPos().X - self.GetBodyPos().X) * UnitsAside;
        }
        var p = World3DPosToAnchored2DPos(hunter.GetBodyPos(), parentRect, aside, mVerticalDis);
        titleRect.anchoredPosition = Whole(p);
        if (IsInHighRate(mPlayerPos)) p.Y += HighRateLift;
        mTitleObj.transform.LocalPosition = new(p, 0);
    }

    public static void ZERER_UIBattleHpPanelPlayerNameItem_Update(ZERER_BaseCharacter m_character, RectTransform m_rectTransform, RectTransform m_parentPanelRect) =>
        m_rectTransform.anchoredPosition = World3DPosToUIPos(m_character.GetBodyPos(), m_parentPanelRect, 0, 2.5f) + new Vector2(0, IsInHighRate(m_character.m_iPos) ? HighRateLift + 40 : 40);

    static Vector2 Whole(Vector2 p) => new(MathF.Round(p.X), MathF.Round(p.Y));

    /// The boss window: its skill button near the boss, and far from it a hand that shows where the boss is.
    public static void UIBattleBossWindow_Update(LuaTable table, Action<LuaTable>? showFunc, Action<LuaTable>? hideFunc, ZERER_BaseMonster? m_bossMonsterInfo, GameObject? m_skill7Btn, Text? m_bossHpText,
        bool m_bIsTeleporting, bool m_bIsWaitSkillReq, bool m_bIsPetSkillReq, RectTransform m_panelRect, RectTransform? m_bossLocaitonIndicatorRect, RectTransform m_bossLocationIndicatorBGRect,
        float m_bossLocationIndicatorLimitMinX, float m_bossLocationIndicatorLimitMaxX, float m_bossLocationIndicatorLimitMinY, float m_bossLocationIndicatorLimitMaxY, float m_iMinBossIndicatorDist, float m_bossIndicatorRadius)
    {
        // Emptied before the checks, so no old text stays when boss or hunter is missing; the
        // button and the hand are then left as they were.
        if (m_bossHpText != null) m_bossHpText.text = "";
        if (m_bossMonsterInfo is not { } boss || boss.IsBodyNull() || GamePlayerManager.Get()?.GetSelfCharacter() is not { } hunter || hunter.IsBodyNull()) return;
        Vector3 there = boss.GetBodyPos(), here = hunter.GetBodyPos();
        float far = Vector3.Distance(there, here);

        if (m_skill7Btn != null && LevelStartor.Get()?.domain is not (LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.ChallengeBoss))
        {
            bool near = far <= SkillButtonRange && !m_bIsTeleporting;
            // A boss out of range, or a teleport, hides the button. Near a boss that meets neither
            // condition below, the button keeps its state.
            if (!near) m_skill7Btn.SetActive(false);
            else if (boss.monsterInfo.IsBossMonster() || boss.monsterInfo.CanUseBossSkill()) m_skill7Btn.SetActive(true);
        }

        var me = GDUtil.myPlayerNode;
        // Without an own player node the pattern fails, so the hand is hidden and OnSkillUsed is
        // not called on null.
        bool wanted = far > m_iMinBossIndicatorDist && !m_bIsTeleporting && !m_bIsWaitSkillReq && !m_bIsPetSkillReq && me is { m_bAutoFightFromSpecialMonster: false } && !me.OnSkillUsed();
        if (m_bossLocaitonIndicatorRect == null) return;
        // The object's active state serves as the memory: the script callbacks run only when it
        // changes, not in every frame.
        if (m_bossLocaitonIndicatorRect.gameObject.ActiveSelf != wanted)
        {
            m_bossLocaitonIndicatorRect.gameObject.SetActive(wanted);
            (wanted ? showFunc : hideFunc)?.Invoke(table);
        }
        if (!wanted) return;

        // The hand points to a spot on the way to the boss, at most the indicator's radius from
        // the hunter, and is then held inside the limits.
        var seen = World3DPosToAnchored2DPos(ClampPosInCircle(here, there, m_bossIndicatorRadius), m_panelRect, 0, 0);
        var way = Vector3.Normalize(there - here);
        // The angle is counted from the negative z axis, and x gives the side: straight along -z
        // is 0, along +x 90, along -x -90. The clamp keeps a rounding error just past 1 from
        // making Acos return NaN.
        float turn = float.RadiansToDegrees(MathF.Acos(Math.Clamp(-way.Z, -1, 1)));
        m_bossLocationIndicatorBGRect.Rotation = Rotations.Euler(0, 0, way.X < 0 ? -turn : turn);
        m_bossLocaitonIndicatorRect.anchoredPosition = new(Math.Clamp(seen.X, m_bossLocationIndicatorLimitMinX, m_bossLocationIndicatorLimitMaxX),
            Math.Clamp(seen.Y, m_bossLocationIndicatorLimitMinY, m_bossLocationIndicatorLimitMaxY));
    }

    // ---- one thing under another

    /// Moves a thing so that its named middle comes to lie where it hangs.
    public static void AlighChildCenterToParentCenter(GameObject child, string? childCenterName = null)
    {
        // Only direct children are looked at, and the first with the name decides; without one
        // nothing changes.
        foreach (var part in child.transform.Children)
            if (part.Name == (childCenterName ?? "center"))
            {
                // With an unturned middle at (0, 2, 0) and scale 1, the thing goes to (0, -2, 0),
                // which puts the middle on the parent's origin.
                var t = child.transform;
                (t.LocalPosition, t.LocalScale, t.LocalRotation) = (-part.LocalPosition, part.LocalScale, part.LocalRotation);
                return;
            }
    }

    public static void AlighWorldNodeToUINodeForX(Transform screenNode, Camera worldCamera, Transform worldNodeParent, Transform worldNode) =>
        AlignWorldNodeToScreenPosForX(RectTransform.WorldToScreen(screenNode.Position, UIManager.UI_CAMERA), worldCamera, worldNodeParent, worldNode, Vector3.UnitZ);

    /// Moves the parent along x until the node lies under the point of the screen.
    public static void AlignWorldNodeToScreenPosForX(Vector2 screenPos, Camera worldCamera, Transform worldNodeParent, Transform worldNode, Vector3 worldPlaneNormal)
    {
        var ray = worldCamera.ScreenToRay(screenPos);
        float towards = Vector3.Dot(ray.Direction, worldPlaneNormal);
        // A ray parallel to the plane would divide by zero, and a distance of zero or less means
        // the plane is not in front; in both cases the parent stays where it is.
        if (towards == 0 || Vector3.Dot(worldNode.Position - ray.Origin, worldPlaneNormal) / towards is not (> 0 and var distance)) return;
        // A ray from (0, 0, -10) along (0.6, 0, 0.8) meets the plane z = 0 after 12.5 units, at x
        // = 7.5. A node at x = 2 needs 5.5 more, and the parent moves by that much to carry it
        // along.
        worldNodeParent.Position += new Vector3(ray.Origin.X + ray.Direction.X * distance - worldNode.Position.X, 0, 0);
    }
}
