namespace Peers;

// What falls beside the gold. It lies there, flies to its hunter, and is his once his client has it.
public sealed partial class BattleServer
{
    /// Now and then a rich one leaves a gem, too, for each who has a part in it.
    void Leave(Monster monster, Dictionary<int, long> shares)
    {
        const int Gem = 1, Every = 5;
        if (isMatch || monster.Kind.Grade is < 3 or Kind.Boss) return;
        foreach (var player in seats)
            if (player?.Client != null && shares.ContainsKey(player.User) && ++player.Rarities % Every == 0) Drop(player, monster, Gem, 1);
    }

    /// From one that has just fallen to him.
    void Drop(Player player, Monster fallen, int prop, int count)
    {
        const int Numbers = 255;
        int number = player.LastLoot = player.LastLoot % Numbers + 1;
        player.Loot[number] = (prop, count);
        player.Client?.Send(Body.Battle(64, 12).U8(1, fallen.Sub).U16(2, prop).U16(4, count).U8(6, number).U8(7, player.Seat).I32(8, fallen.Id));
    }

    void PickUp(Player player, int number)
    {
        if (player.Loot.Remove(number, out var loot)) bank.Of(player.User).Give(loot.Prop, loot.Count);
    }

    /// He has gone, and it still lies there.
    void PickUpAll(Player player)
    {
        foreach (int number in player.Loot.Keys) PickUp(player, number);
    }
}
