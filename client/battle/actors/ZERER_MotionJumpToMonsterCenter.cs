/*
 * Carries the transform in a straight line to a landing point over a given time, choosing that
 * point by sweeping the full circle for monsters. StartJump picks the point and notes the start;
 * OnFrame interpolates by game time until StopJump lands and picks another point. No new jump
 * begins until StartJump is called again.
 */
namespace Client;

/// Jumps to where the monsters stand thickest, and then faces the next such place.
public sealed class ZERER_MotionJumpToMonsterCenter : Component
{
    const int Directions = 16, SparedFromGrade = 3;
    const float SearchRadius = 15, SearchAngle = 30, JumpIntoNowhere = 7;

    [NotAuthored] public Vector3 mJumpToPos, mJumpFromPos;
    [NotAuthored] public double mJumpStartTime;
    [NotAuthored] public bool mIsJumping;
    [NotAuthored] public float mMaxTime = 1;

    public void StartJump(float maxTime)
    {
        SetJumpOrientation();
        (mMaxTime, mJumpStartTime, mJumpFromPos, mIsJumping) = (maxTime, Time.Game, transform.Position, true);
    }

    public void StopJump()
    {
        mIsJumping = false;
        // Half a turn makes the sweep start from behind. That decides between equally full
        // directions, since the first one tried wins, and it is the heading kept when nobody is
        // found.
        Turn(180);
        transform.Position = mJumpToPos;
        SetJumpOrientation();
    }

    public override void OnFrame()
    {
        if (!mIsJumping) return;
        float t = mMaxTime > 0 ? (float)((Time.Game - mJumpStartTime) / mMaxTime) : 1;
        transform.Position = Vector3.Lerp(mJumpFromPos, mJumpToPos, Math.Clamp(t, 0, 1));
        if (t >= 1) StopJump();
    }

    void Turn(float degrees) => transform.LocalRotation *= Rotations.Euler(0, degrees, 0);

    /// The direction with the most monsters that bombs hurt, and in it the farthest one.
    public void SetJumpOrientation()
    {
        int most = -1;
        ZERER_BaseMonster? aim = null;
        float distance = 0;
        for (int i = 0; i < Directions; i++)
        {
            // Sixteen turns of 22.5 degrees make a full circle, so the heading after the loop is
            // the one before it.
            Turn(360f / Directions);
            if (GameMonsterManager.Get()?.SearchMonsterAimInSector(SearchRadius, SearchAngle, gameObject) is not { } found) continue;
            var (count, farthest, square) = (0, found.Count > 0 ? found[0] : null, 0f);
            foreach (var monster in found)
            {
                if (monster.monsterInfo.monsterGrade >= SparedFromGrade) continue;
                count++;
                float d = Vector3.DistanceSquared(monster.GetBodyPos(), transform.Position);
                if (count == 1 || d > square) (farthest, square) = (monster, d);
            }
            if (count > most) (most, aim, distance) = (count, farthest, MathF.Sqrt(square));
        }
        if (aim is null) distance = JumpIntoNowhere;
        else if (aim.GetBodyPos() != transform.Position) transform.LookAt(aim.GetBodyPos());
        // LookAt has put the aim straight ahead, so its distance along local z gives the landing
        // point; without an aim it is 7 along the unchanged heading.
        mJumpToPos = transform.TransformPoint(new(0, 0, distance));
    }
}
