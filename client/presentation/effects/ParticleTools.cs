/*
 * Controls particle systems from components: one shows a group of them at a chosen moment, one
 * steers live particles towards a point, and one emits footprints as its object moves. The player
 * keeps a state and a playback time that callers set, and applies them in OnPlayerStateChanged.
 * The steering component copies the particles into its own buffer each frame, changes their
 * velocities and writes them back. The remaining components only hold values for others to read.
 */
using Client;

namespace Garu_ArtToolKit
{
    public enum ParticlePlayerStates { Stop, Playing, Pause, Restart }

    /// Plays all particle systems below it as one, and shows any moment of them.
    public sealed class Garu_ParticleSystemTool : Component
    {
        [NotAuthored] public ParticlePlayerStates ParticlePlayerState;
        [NotAuthored] public ParticleSystem[] ParticleSystems = [];
        float _playbackTime;
        uint _randomSeed = 1;

        public override void OnEnable()
        {
            _playbackTime = 0;
            // Collected anew at each enabling; systems added below afterwards are not controlled
            // until the next one.
            ParticleSystems = [.. GetComponentsInChildren<ParticleSystem>()];
        }

        public void OnPlayerStateChanged(ParticlePlayerStates state)
        {
            ParticlePlayerState = state;
            switch (state)
            {
                case ParticlePlayerStates.Stop:
                    // Clears the particles of those that play, but keeps the playback time.
                    foreach (var particles in ParticleSystems)
                        if (particles != null && particles.IsPlaying) particles.Stop(clear: true);
                    break;
                // Only records the state; no system is touched.
                case ParticlePlayerStates.Playing: break;
                // Shows the moment last set through SetPlaybackTime.
                case ParticlePlayerStates.Pause: Show(_playbackTime); break;
                case ParticlePlayerStates.Restart:
                    Show(_playbackTime = 0);
                    ParticlePlayerState = ParticlePlayerStates.Playing;
                    break;
                default: throw new ArgumentOutOfRangeException(nameof(state), state, null);
            }
        }

        void Show(float seconds)
        {
            // Without children, because the array holds nested systems as well and they would
            // otherwise be simulated more than once.
            foreach (var particles in ParticleSystems)
                if (particles != null) particles.Simulate(seconds, withChildren: false);
        }

        public float GetPlaybackTime() => _playbackTime;

        public void SetPlaybackTime(float time)
        {
            // Zero and negative times are ignored; only Restart or enabling goes back to 0. The
            // new time is not shown until Pause is asked for.
            if (time > 0) _playbackTime = time;
        }

        public void SetRandomSeed(uint seed) => _randomSeed = seed;
        public uint GetRandomSeed() => _randomSeed;
    }

    /// For scripts: how long a particle system waits.
    public sealed class Garu_ParticleSystemDelay : Component
    {
        public float m_delayTime;
        public bool m_Effective;
    }
}

namespace TAKit
{
    /// Leads every particle to one point, where it arrives as its life ends.
    public sealed class ParticleSystemFlyToTarget : Component
    {
        /// <summary>
        /// Seconds of remaining life, not a distance.
        /// </summary>
        const float Arrived = .1f;

        public ParticleSystem? m_particleSystem;
        public Vector3 m_target;
        /// <summary>
        /// Read once, in the first frame, to size the buffer; a later change has no effect.
        /// </summary>
        public int m_maxParticleCount = 50;
        /// How strongly a particle takes its new way, over its life.
        public AnimationCurve m_curveFinalVelocityIntensity = AnimationCurve.Constant(1);
        /// <summary>
        /// The first scales the sideways correction, the second caps its length.
        /// </summary>
        public float m_normalVelocityIntensity = 1, m_normalVelocityThreshold = 1;

        Particle[] m_particles = [];
        LuaTable? m_luaTarget;
        Action<LuaTable>? m_moveEndCallBack;

        public override void OnFirstFrame()
        {
            if (m_particleSystem == null) m_particleSystem = GetComponent<ParticleSystem>();
            m_particles = new Particle[m_maxParticleCount];
        }

        public void SetMoveEndCallBack(LuaTable? luaTarget, Action<LuaTable>? moveEndCallBack) => (m_luaTarget, m_moveEndCallBack) = (luaTarget, moveEndCallBack);

        public override void OnFrame()
        {
            if (m_particleSystem == null) return;
            var alive = m_particles.AsSpan(0, m_particleSystem.GetParticles(m_particles));
            // By reference, so that the new velocity lands in the buffer and not in a copy.
            foreach (ref var p in alive)
            {
                // Also keeps the division below from meeting zero.
                if (p.remainingLifetime <= 0) continue;
                // `wanted` is the steady velocity that covers the rest of the way in the rest of
                // the life: 6 units with 2 seconds left ask for 3 a second. `normal` is it turned
                // a quarter in the XY plane, with the same length there, not a unit vector.
                Vector3 to = m_target - p.position, wanted = to / p.remainingLifetime, normal = new(wanted.Y, -wanted.X, 0);
                // Points against the part of the velocity that runs along `normal`, and grows with
                // the distance left; it is zero for a particle that flies straight at the target.
                var aside = normal * -(m_normalVelocityIntensity * to.Length() * Vector3.Dot(p.velocity, normal));
                if (aside.Length() > m_normalVelocityThreshold) aside = Vector3.Normalize(aside) * m_normalVelocityThreshold;
                // Replaces the velocity rather than adding to it. The curve is read by age from 0
                // to 1: with 1 of 4 seconds left, at .75.
                p.velocity = (wanted - p.velocity + aside) * m_curveFinalVelocityIntensity.Evaluate(1 - p.remainingLifetime / p.startLifetime);
                // Called per particle and per frame while less than Arrived remains, so one
                // particle can cause several calls. Without a table there is none.
                if (p.remainingLifetime < Arrived && m_luaTarget is { } table) m_moveEndCallBack?.Invoke(table);
            }
            m_particleSystem.SetParticles(alive);
        }
    }
}

namespace Client
{
    /// For scripts: how long a particle system waits.
    public sealed class ParticleStartDelayItem : Component
    {
        public float m_delayTime;
        public bool m_Effective;
    }

    /// Curves for whoever wants them.
    public sealed class AnimationCurveList : Component
    {
        public List<AnimationCurve> curves = [];
    }

    /// Leaves a print to the right and to the left in turn.
    public sealed class FootstepsS : Component
    {
        public ParticleSystem? system;
        public float delta = 1, gap = .15f;
        public bool ShowFootsteps = true;

        Vector3 lastEmit;
        int dir = 1;

        /// <summary>
        /// Counts from the starting place, so the first print comes only after more than `delta` of
        /// movement.
        /// </summary>
        public override void OnFirstFrame() => lastEmit = transform.Position;

        public override void OnFrame()
        {
            if (!ShowFootsteps || system == null || Vector3.Distance(transform.Position, lastEmit) <= delta) return;
            // `dir` changes between 1 and -1, beginning on the right: a gap of .15 sets prints .15
            // to either side.
            system.Emit(transform.Position + transform.Right * gap * dir, transform.EulerAngles.Y - 90);
            (dir, lastEmit) = (-dir, transform.Position);
        }
    }
}
