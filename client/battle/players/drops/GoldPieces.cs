namespace Client;

/// The coins of one drop. They are no objects, only places in the air: see `GoldFlights`.
sealed class GoldPieces : DropPieces
{
    int coins;
    bool haveSetOut;

    /// The first one has left for the seat.
    public Action? setOut;

    public override int Count => coins;

    public override void Load(string assetKey, PropGeneralInfo record, int pieces, Action<int> arrived)
    {
        base.Load(assetKey, record, pieces, arrived);
        (coins, haveSetOut) = (pieces, false);
    }

    public override void Open(int index)
    {
        if (index < coins) GamePropManager.Get()?.flights.Throw(this, life, index, coins, record.position);
    }

    protected override void FlyTo(Transform seat, bool again) => GamePropManager.Get()?.flights.FlyTo(this, seat);

    /// Whether a coin that was thrown in that life still is one of these.
    internal bool Owns(int coinsLife) => coinsLife == life;

    internal void SetOut()
    {
        if (haveSetOut) return;
        haveSetOut = true;
        setOut?.Invoke();
    }

    internal void Arrived(int index) => arrived?.Invoke(index);
}
