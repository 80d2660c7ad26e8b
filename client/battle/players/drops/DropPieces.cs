namespace Client;

/// What is seen of a drop. It is used again and again: `life` tells what was meant for an earlier drop.
public abstract class DropPieces
{
    protected int life;
    protected PropGeneralInfo record = new();
    protected Action<int>? arrived;
    public ZERER_BaseCharacter? character;
    public int mGlowEffectIndex;

    /// So many there are to see.
    public abstract int Count { get; }

    /// Nothing is shown yet. `arrived` is called with each piece's number when it has come to the seat.
    public virtual void Load(string assetKey, PropGeneralInfo record, int pieces, Action<int> arrived)
    {
        (this.record, this.arrived, mGlowEffectIndex) = (record, arrived, 0);
        character = Of(record.iPos);
    }

    public abstract void Open(int index);

    /// False when nobody is there to fly to.
    public bool MoveToTarget()
    {
        character ??= Of(record.iPos);
        if (Seat is not { } seat) return false;
        FlyTo(seat, again: false);
        return true;
    }

    /// Another hunter sits there now.
    public void ResetTarget(int seat)
    {
        record.iPos = seat;
        character = Of(seat);
        if (Seat is { } place) FlyTo(place, again: true);
    }

    protected abstract void FlyTo(Transform seat, bool again);
    public virtual void Close() => life++;

    static ZERER_BaseCharacter? Of(int seat) => GamePlayerManager.Get()?.GetCharacterByPos(seat);
    Transform? Seat => character?.GetSlotAttacked() ?? character?.GetBodyTransform();

    /// Flashes at the seat: the piece's own light where it has one, else three in turn.
    public void Glow(int index)
    {
        if (character?.glowEffectList is not { Count: > 0 } lights) return;
        if (index >= lights.Count)
        {
            index = mGlowEffectIndex;
            mGlowEffectIndex = (mGlowEffectIndex + 1) % 3;
        }
        if (index < lights.Count && lights[index] != null) ComponentExtension.ReActive(lights[index]);
    }
}
