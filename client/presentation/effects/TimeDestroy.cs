namespace Client;

/// Releases its object after a while, or as soon as it is switched off before that.
public sealed class TimeDestroy : Component
{
    public float life;

    float mLife;

    public override void OnEnable() => mLife = life;

    public override void OnFrame()
    {
        if (mLife <= 0) return;
        mLife -= Time.Delta;
        if (mLife <= 0) Delete();
    }

    public override void OnDisable()
    {
        if (mLife > 0) Delete();
    }

    public void Delete()
    {
        mLife = 0;
        ResLoader.DestroyObject(gameObject);
    }

    /// It is a part of something that will be used again, and ends with that.
    internal void Stay()
    {
        mLife = 0;
        Enabled = false;
    }
}
