using System.Collections;

namespace Client;

/// Owns every hunter on the field.
public sealed class GamePlayerManager : SingletonObject<GamePlayerManager>
{
    public List<ZERER_BaseCharacter> m_lisCharacters = [], m_lisMainCharacters = [];

    public override void OnStep() => TickCharacters();

    public void TickCharacters() { }

    public void AddCharacterGeneralInfo(CharacterGeneralInfo record) { }
    public ZERER_BaseCharacter? GetCharacterByPos(int seat) => GetCharacter(seat, 1);
    public ZERER_BaseCharacter? GetCharacter(int seat, int virtualPos) => null;
    public ZERER_BaseCharacter? GetCharacterByUserId(int userId) => null;
    public ZERER_BaseCharacter? GetSelfCharacter() => null;
    public Vector3 GetSelfCharacterPos() => default;
    public Vector3 GetSelfCharacterCenterPos() => default;
    public Vector3 GetOtherCharacterPos(int seat) => default;
    public bool HaveAvatar(int seat) => false;
    public List<ZERER_BaseCharacter> SearchPlayerAimInCircle(Vector3 center, float radius) => [];
    public void RemovePlayer(int seat, int virtualPos) { }
    public void RemoveOtherPlayer(int seat) { }
    public void RemovePlayerWithOutAvatar(int seat) { }
    public void AddStatus(int seat, int gunStatus) { }
    public void RemoveStatus(int seat, int gunStatus) { }
    public void OnMove(int seat, int virtualPos, Vector3 current, Vector3 aim) { }
    public void OnSetPos(int seat, int virtualPos, Vector3 current, Vector3 aim) { }
    public void OnShot(int seat, int virtualPos, ZERER_BaseMonster monster) { }
    public void SetPause(int seat, bool pause) { }
    public void SetSelfPlayersPause(bool pause) { }
    public Routine? WaitSelfReady(float from, float to, UILoadingWindow? window) => null;
    public IEnumerator CoWaitSelfReady(float from, float to, UILoadingWindow? window) { yield break; }
}
