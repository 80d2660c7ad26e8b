using System.Collections;

namespace Client;

/// The pieces of an item drop: objects that arrive one a frame.
public sealed class GamePropEffectGroup : DropPieces
{
    const int SmallDrop = 20;
    const float StartDelay = .4f, Next = .05f, AddedSpeed = 10;

    public readonly List<GamePropEffect> mEffectList = [];
    bool leaving;
    int opened;

    public override int Count => mEffectList.Count;

    public override void Load(string assetKey, PropGeneralInfo record, int pieces, Action<int> arrived)
    {
        base.Load(assetKey, record, pieces, arrived);
        (leaving, opened) = (false, 0);
        if (GamePropManager.Get() is { } manager) manager.StartRoutine(Create(assetKey, record.position, record.m_bUseNewDropDistribution, pieces, manager.m_propContain.transform, life));
    }

    /// Who has closed the drop, or sent it off, wants nothing of what is still to come.
    IEnumerator Create(string assetKey, Vector3 center, bool inRings, int pieces, Transform parent, int born)
    {
        for (int i = 0; i < pieces; i++)
        {
            var loading = ResLoader.LoadPrefabInstanceAsync(assetKey, parent, true);
            while (!loading.IsCompleted) yield return null;
            var piece = loading.Result;
            if (piece == null) continue;
            if (born != life || leaving || piece.GetComponent<GamePropEffect>() is not { } parts)
            {
                ResLoader.DestroyObject(piece);
                yield break;
            }
            piece.transform.SetPose(center + (inRings ? InRing(mEffectList.Count, pieces) : Scattered(pieces)),
                inRings ? Quaternion.Identity : Rotations.Euler(0, World.Current.Random.Range(0, 360), 0));
            parts.Hide();
            if (ZERER_PropManage.IsBullet(record.iPropId)) parts.SetAppearVisible(true);
            mEffectList.Add(parts);
            if (mEffectList.Count <= opened) parts.Open();              // it is late
            yield return WaitEndOfFrame.Instance;
        }
    }

    static Vector3 Scattered(int pieces)
    {
        float spread = pieces < SmallDrop ? 1 : 1.5f;
        var random = World.Current.Random;
        return new Vector3(random.Range(-spread, spread), 0, random.Range(-spread, spread));
    }

    /// One in the middle, then rings of 8, 16 and 32, a unit apart.
    internal static Vector3 InRing(int index, int of)
    {
        if (index == 0) return default;
        int ring = 1, room = 8, first = 1;
        for (; index >= first + room; ring++, room *= 2) first += room;
        float angle = MathF.Tau / Math.Min(room, of - first) * (index - first);
        return new Vector3(MathF.Cos(angle) * ring, 0, MathF.Sin(angle) * ring);
    }

    public override void Open(int index)
    {
        opened = index + 1;
        if (index < mEffectList.Count) mEffectList[index].Open();
    }

    protected override void FlyTo(Transform seat, bool again)
    {
        if (again && !leaving) return;
        leaving = true;
        for (int i = 0; i < mEffectList.Count; i++)
        {
            if (again) StraightToTargetEffect.ResetTarget(mEffectList[i], seat);
            else
            {
                mEffectList[i].SetEffShow(false);
                StraightToTargetEffect.SetOnTweenTargetFinish(mEffectList[i], seat, Arrived, i, AddedSpeed, StartDelay + i * Next);
            }
        }
    }

    void Arrived(GameObject piece, object? index)
    {
        if (index is not int i || i >= mEffectList.Count || mEffectList[i].gameObject != piece) return;
        mEffectList[i].Hide();
        arrived?.Invoke(i);
    }

    /// The pieces go back as the next drop wants them.
    public override void Close()
    {
        base.Close();
        foreach (var piece in mEffectList)
        {
            if (piece == null) continue;
            piece.SetRenderVisible(true);
            if (piece.moveObj != null) piece.moveObj.transform.LocalPosition = default;
            if (piece.glow != null) piece.glow.SetActive(false);
            ResLoader.DestroyObject(piece.gameObject);
        }
        mEffectList.Clear();
    }
}
