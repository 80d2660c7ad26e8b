namespace Engine;

public enum EmitterShape { Point, Sphere, Cone, Circle, Box }

public struct Particle
{
    /// In the world, or relative to the object where the system says so.
    public Vector3 position, velocity;
    public float remainingLifetime, startLifetime;
    public float size, rotation, angularVelocity;
    public Color32 color;
}

/// Many small pictures that live for a moment. Begins when its object is switched on.
/// Fields with two numbers hold the least and the most of what chance may give.
public sealed class ParticleSystem : EffectRenderer
{
    /// Seconds of one round.
    public float duration = 5;
    public bool loop = true;
    public bool playOnStart = true;
    public float startDelay;
    public Vector2 startLifetime = new(1, 1), startSpeed = new(1, 1), startSize = new(.2f, .2f), startRotation, angularVelocity;
    public Color startColor = Color.White;
    /// Particles a second.
    public float rate = 10;
    /// Particles at the start of each round.
    public int burst;
    public int maxParticles = 1000;

    /// Whatever content says: more in one system would take the machine with it.
    const int Most = 20_000;
    int Limit => Math.Min(maxParticles, Most);
    public EmitterShape shape = EmitterShape.Cone;
    public float radius = .2f;
    /// Of a cone around +z, in degrees to each side.
    public float angle = 25;
    /// Half the size of a box.
    public Vector3 box = new(.5f);
    /// How much of the earth's pull reaches the particles.
    public float gravity;
    /// What of the speed is lost each second, 0 to 1.
    public float drag;
    /// Particles move on with the object.
    public bool local;
    /// Draws each particle along its way, so much longer for each unit of speed.
    public float stretch;
    public Gradient? colorOverLife;
    public AnimationCurve? sizeOverLife;

    Particle[] particles = [];
    readonly RandomSource random = new(1);
    float time, owed;
    bool playing, emitting;
    bool begins;                        // the first burst waits for the object to be put in its place

    public int ParticleCount { get; private set; }
    public bool IsEmitting => playing && emitting;
    public bool IsPaused { get; private set; }
    /// Until the last particle of the last round has gone.
    public bool IsPlaying => playing && !IsPaused;

    public override void OnEnable()
    {
        base.OnEnable();
        random.Seed(Id);
        if (playOnStart) Play(withChildren: false);
    }

    public override void OnDisable()
    {
        base.OnDisable();
        Stop(clear: true, withChildren: false);
    }

    public override void OnLateFrame()
    {
        if (IsPlaying) Advance(Time.Delta);
    }

    // ---- playing

    public void Play(bool withChildren = true)
    {
        if (withChildren) Others(static p => p.Play(false));
        if (IsPaused) { IsPaused = false; return; }
        if (playing && emitting) return;
        (playing, emitting, begins, time, owed) = (true, true, true, -startDelay, 0);
    }

    /// The living particles run out, unless they are cleared.
    public void Stop(bool clear = false, bool withChildren = true)
    {
        if (withChildren) Others(clear ? static p => p.Stop(true, false) : static p => p.Stop(false, false));
        emitting = false;
        if (clear) Clear(false);
        if (ParticleCount == 0) playing = IsPaused = false;
    }

    public void Pause(bool withChildren = true)
    {
        if (withChildren) Others(static p => p.Pause(false));
        IsPaused = playing;
    }

    public void Clear(bool withChildren = true)
    {
        if (withChildren) Others(static p => p.Clear(false));
        ParticleCount = 0;
    }

    /// As it looks so many seconds on, from now or from the start; then it stands still until it plays.
    public void Simulate(float seconds, bool withChildren = true, bool restart = true)
    {
        if (withChildren) Others(p => p.Simulate(seconds, false, restart));
        if (restart)
        {
            Clear(false);
            (playing, IsPaused) = (false, false);
            random.Seed(Id);
            Play(false);
        }
        const float step = 1 / 30f;
        for (; seconds > 0; seconds -= step) Advance(MathF.Min(step, seconds));
        IsPaused = playing;
    }

    void Others(Action<ParticleSystem> what)
    {
        foreach (var system in GetComponentsInChildren<ParticleSystem>())
            if (!ReferenceEquals(system, this)) what(system);
    }

    // ---- particles

    /// Copies the living particles and answers how many there are.
    public int GetParticles(Span<Particle> into)
    {
        var n = Math.Min(into.Length, ParticleCount);
        particles.AsSpan(0, n).CopyTo(into);
        return n;
    }

    /// These take the place of all that live.
    public void SetParticles(ReadOnlySpan<Particle> from)
    {
        ParticleCount = Math.Min(from.Length, Limit);
        Hold(ParticleCount);
        from[..ParticleCount].CopyTo(particles);
        if (ParticleCount > 0) playing = true;
    }

    public void Emit(int number)
    {
        for (; number > 0 && Emit(); number--) { }
    }

    /// One from a place of its own, turned by `degrees`.
    public void Emit(Vector3 position, float degrees)
    {
        if (!Emit()) return;
        ref var p = ref particles[ParticleCount - 1];
        (p.position, p.rotation) = (position, degrees);
    }

    bool Emit()
    {
        if (ParticleCount >= Limit) return false;
        Hold(ParticleCount + 1);
        var (place, direction) = Start();
        if (!local) (place, direction) = (transform.TransformPoint(place), transform.TransformDirection(direction));
        var life = MathF.Max(.001f, Chance(startLifetime));
        particles[ParticleCount++] = new()
        {
            position = place, velocity = direction * Chance(startSpeed), remainingLifetime = life, startLifetime = life,
            size = Chance(startSize), rotation = Chance(startRotation), angularVelocity = Chance(angularVelocity), color = startColor,
        };
        playing = true;
        return true;
    }

    void Hold(int number)
    {
        if (particles.Length < number) Array.Resize(ref particles, Math.Max(16, (int)BitOperations.RoundUpToPowerOf2((uint)number)));
    }

    float Chance(Vector2 range) => float.Lerp(range.X, range.Y, random.Value);

    (Vector3 Place, Vector3 Direction) Start()
    {
        var turn = random.Value * MathF.Tau;
        var around = new Vector3(MathF.Cos(turn), MathF.Sin(turn), 0);
        var out01 = MathF.Sqrt(random.Value);
        switch (shape)
        {
            case EmitterShape.Sphere:
                var z = random.Value * 2 - 1;
                var direction = around * MathF.Sqrt(1 - z * z) + Vector3.UnitZ * z;
                return (direction * radius * MathF.Cbrt(random.Value), direction);
            case EmitterShape.Cone: return (around * radius * out01, Vector3.Normalize(Vector3.UnitZ + around * out01 * MathF.Tan(MathF.Min(angle, 89) * Rotations.Degree)));
            case EmitterShape.Circle: return (around * radius, around);
            case EmitterShape.Box:
                var place = new Vector3(random.Value, random.Value, random.Value) * 2 - Vector3.One;
                return (place * box, Vector3.UnitZ);
            default: return (Vector3.Zero, Vector3.UnitZ);
        }
    }

    void Advance(float delta)
    {
        time += delta;
        for (var i = ParticleCount - 1; i >= 0; i--)
        {
            ref var p = ref particles[i];
            p.remainingLifetime -= delta;
            if (p.remainingLifetime <= 0)
            {
                p = particles[--ParticleCount];
                continue;
            }
            p.velocity.Y -= gravity * 9.81f * delta;
            if (drag > 0) p.velocity *= MathF.Max(0, 1 - drag * delta);
            p.position += p.velocity * delta;
            p.rotation += p.angularVelocity * delta;
        }
        if (emitting && time > 0)
        {
            if (begins) Emit(burst);
            begins = false;
            owed += rate * MathF.Min(delta, time);
            Emit((int)owed);
            owed -= (int)owed;
            if (time >= duration)
            {
                if (loop) { time %= MathF.Max(duration, .001f); Emit(burst); }
                else emitting = false;
            }
        }
        if (!emitting && ParticleCount == 0) playing = false;
    }

    // ---- drawing

    public override Bounds Bounds
    {
        get
        {
            if (ParticleCount == 0) return new(transform.Position, default);
            Vector3 min = particles[0].position, max = min;
            var size = 0f;
            foreach (ref readonly var p in particles.AsSpan(0, ParticleCount))
            {
                min = Vector3.Min(min, p.position);
                max = Vector3.Max(max, p.position);
                size = MathF.Max(size, p.size * (1 + stretch * p.velocity.Length()));
            }
            var box = Bounds.Between(min - new Vector3(size), max + new Vector3(size));
            return local ? box.Moved(transform.LocalToWorld) : box;
        }
    }

    internal override Texture? OwnTexture => sharedMaterial == null ? Texture2D.Dot : null;
    internal override int CountQuads() => ParticleCount;

    internal override void Write(Span<MeshVertex> corners, CameraPicture picture)
    {
        for (var i = 0; i < ParticleCount; i++)
        {
            ref readonly var p = ref particles[i];
            var age = 1 - p.remainingLifetime / p.startLifetime;
            var half = p.size / 2 * (sizeOverLife?.Evaluate(age) ?? 1);
            Color32 color = colorOverLife is null ? p.color : p.color * colorOverLife.Evaluate(age);
            var at = local ? transform.TransformPoint(p.position) : p.position;
            Vector3 right, up;
            if (stretch > 0 && p.velocity != Vector3.Zero)
            {
                var velocity = local ? transform.TransformVector(p.velocity) : p.velocity;
                up = velocity * stretch / 2 + Vector3.Normalize(velocity) * half;
                right = Rotations.Normal(Vector3.Cross(velocity, picture.TowardsCamera(at))) * half;
            }
            else
            {
                var (sin, cos) = MathF.SinCos(p.rotation * Rotations.Degree);
                right = (picture.Right * cos + picture.Up * sin) * half;
                up = (picture.Up * cos - picture.Right * sin) * half;
            }
            Quad(corners.Slice(i * 4, 4), at - right - up, at - right + up, at + right + up, at + right - up, color, new(0, 0, 1, 1));
        }
    }
}
