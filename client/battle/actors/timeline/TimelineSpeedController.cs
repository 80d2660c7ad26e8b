namespace Client
{
    /// Moves the director beside it on, at a speed of its own, for as long as it is enabled.
    public class TimelineSpeedController : Component
    {
        public enum TimelineCtrlUpdateMode { Update, LateUpdate, FixedUpdate }

        public TimelineCtrlUpdateMode UpdateMode;

        [NotAuthored] public Director? m_playableDirector;
        [NotAuthored] public DirectorMode m_originUpdateMode;

        public float CurrentSpeed { get; set; } = 1;

        public override void OnCreate() => m_playableDirector = GetComponent<Director>();

        public override void OnEnable()
        {
            if (m_playableDirector != null) (m_originUpdateMode, m_playableDirector.mode) = (m_playableDirector.mode, DirectorMode.Manual);
        }

        public override void OnDisable()
        {
            if (m_playableDirector != null) m_playableDirector.mode = m_originUpdateMode;
        }

        public override void OnFrame() => Advance(TimelineCtrlUpdateMode.Update, Time.Delta);
        public override void OnLateFrame() => Advance(TimelineCtrlUpdateMode.LateUpdate, Time.Delta);
        public override void OnStep() => Advance(TimelineCtrlUpdateMode.FixedUpdate, Time.StepDelta);

        void Advance(TimelineCtrlUpdateMode when, double seconds)
        {
            if (when != UpdateMode || m_playableDirector == null) return;
            m_playableDirector.Time += seconds * CurrentSpeed;
            m_playableDirector.Evaluate();
        }
    }
}

namespace Garu_ArtToolKit
{
    /// The same by the name that the art tool kit has for it.
    public sealed class Garu_TimeLineSpeedController : Client.TimelineSpeedController;
}
