/*
 * Makes random battle messages as raw bytes, for tests that feed them to a client. A table pairs
 * message numbers with record types; one record is picked and filled by reflection, list entries
 * are added, the whole is joined to bytes, and the number is stamped in last. Values are chosen by
 * field name, so that they are often near enough to the truth to get past the first checks. All
 * chance comes from one seeded generator, so the same seed, the same setting and the same number
 * of calls give the same messages again.
 */
using System.Reflection;
using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// Every message that the battle server can send, filled with what it should never say: seats that the table does not have,
/// monsters that nobody has seen, giant and negative money, lists longer than the message, and bytes cut off.
sealed class Babble(int seed)
{
    /// Type, type within a union message (0: none), record, and what its list holds.
    static readonly (int Type, int Sub, Type Record, Type? Entry)[] messages =
    [
        (2, 0, typeof(UdpLoginResDef), null), (3, 0, typeof(UdpHeartBeatNoticeDef), null), (4, 0, typeof(UdpShotFailNoticeDef), null),
        (5, 0, typeof(UdpShotReqDef), null), (6, 0, typeof(UdpShotNetReqDef), typeof(UdpShotDeadFishInfoDef)), (19, 0, typeof(PlayerExtraInfoNoticeDef), null),
        (22, 0, typeof(MyselfExtraRes), null), (24, 0, typeof(UsePropReq), null), (26, 0, typeof(KickOutFishServerDef), null),
        (33, 0, typeof(GunStatusDisappearNoticeDef), null), (34, 0, typeof(GunStatusAppearNoticeDef), null), (38, 0, typeof(UseSkillNoticeDef), null),
        (39, 0, typeof(UdpShotNetReqDef), typeof(UdpShotDeadFishInfoDef)), (42, 0, typeof(CurrentPlayerLevel), null), (51, 0, typeof(LotteryChooseRes), null),
        (55, 0, typeof(FishStatusAppearNoticeDef), null), (64, 0, typeof(UdpFishExtraDropPropNoticeDef), null), (68, 0, typeof(UdpShotNetReqDef), typeof(UdpShotDeadFishInfoDef)),
        (70, 0, typeof(ReliefRes), null), (80, 0, typeof(UsePropReq), null), (84, 0, typeof(UdpFreezeReqDef), null), (96, 0, typeof(ChangeBetReq), null),
        (97, 0, typeof(UseEquipmentReq), null), (98, 0, typeof(SelectSeatReq), null), (99, 0, typeof(RealseFishReq), null), (100, 0, typeof(BuyPropReq), null),
        (106, 0, typeof(UseEquipmentNotice), typeof(UserWeapon)), (108, 0, typeof(RollerFishNotice), null), (128, 0, typeof(RefiningFurnaceNotice), null),
        (131, 0, typeof(PetEnergyInfoNoticeDef), null), (132, 0, typeof(ChangePetBetReqDef), null), (133, 0, typeof(UdpShotReqDef), null),
        (134, 0, typeof(UdpShotNetReqDef), typeof(UdpShotDeadFishInfoDef)), (135, 0, typeof(PetEnergyCrgeResDef), null),
        (142, 0, typeof(UdpShotNetReqDef), typeof(UdpShotDeadFishInfoDef)), (156, 0, typeof(ServerJackpotInfoNotice), null), (157, 0, typeof(ServerJackpotLotteryRes), null),
        (159, 0, typeof(ServerJackpotRecordRes), typeof(ServerJPRecordItem)), (160, 0, typeof(MonsterCreateNoticeDef), null), (163, 0, typeof(PlayerJackpotUpdateNotice), null),
        (167, 0, typeof(MonsterNextAimNoticeDef), null), (168, 0, typeof(MonsterPursueAimNoticeDef), null), (169, 0, typeof(MonsterAttackAimNoticeDef), null),
        (170, 0, typeof(MonsterEscapeAimNoticeDef), null), (171, 0, typeof(AllMonsterSysnchInfo), typeof(MonsterSyschDetail)), (172, 0, typeof(PlayerSysnchInfo), null),
        (175, 0, typeof(MonsterExitsNotice), null), (176, 0, typeof(MonsterBloodChangeNotice), null),
        (177, 2, typeof(MonsterMakeDamageNotice), null), (177, 3, typeof(PlayerHPRecoverNotice), null), (177, 4, typeof(MonsterExitSyncNotice), null), (177, 5, typeof(MonsterDeadNotice), null),
        (252, 1, typeof(KillSpecialFishNoticeDef), null), (252, 2, typeof(WantUseNewSkillReq), null), (252, 3, typeof(UseNewSkillReq), null),
        (252, 17, typeof(GetDailyRankInfoRes), null), (252, 22, typeof(UpdateDailyRankPDNotice), null), (252, 24, typeof(GetDailyRankLastRes), null),
        (252, 36, typeof(NewPetWantAtkRes), typeof(UdpShotDeadFishInfoDef)), (252, 37, typeof(NewPetAtkRes), null), (252, 41, typeof(NewPetEquipedNotice), null),
        (252, 58, typeof(UnlockWeaponRes), typeof(UserWeapon)), (252, 81, typeof(GoldSyncRes), null), (252, 82, typeof(EquipRoleRes), null), (252, 83, typeof(EquipRoleNotice), null),
        (252, 99, typeof(HBRStatusNoticeDef), null), (252, 100, typeof(HBREnergyUpdateNoticeDef), null),
        (252, 241, typeof(MonsterAbnormalNotice), typeof(UdpShotDeadFishInfoDef)), (252, 242, typeof(MonsterAttractedNotice), typeof(UdpShotDeadFishInfoDef)), (252, 243, typeof(MonsterAbnormalNotice), null),
    ];

    /// <summary>
    /// Values that stand here twice are drawn twice as often: seat 1 comes in two of twelve draws.
    /// The same holds for 0 and 1 among the numbers below.
    /// </summary>
    static readonly int[] seats = [0, 1, 1, 2, 3, 7, 8, 15, 16, 32, 200, 255], monsters = [3001, 3002, 3003, 3025, 3038, 3081, 3083, 3091, 3092, 3094, 3100, 3403, 3223, 0, 1, 65535];
    static readonly long[] numbers = [0, 0, 1, 1, 2, 3, 5, 10, 100, 255, 1000, 30000, 65535, int.MaxValue, int.MinValue, -1, uint.MaxValue, long.MaxValue];

    /// <summary>
    /// All draws share this one sequence, so one roll more or less anywhere changes every message
    /// after it for a given seed.
    /// </summary>
    readonly Random random = new(seed);

    /// Says nothing that sends the player out: refused logins, kicks, negative accounts.
    public bool Keeps { get; init; } = true;

    T Any<T>(IReadOnlyList<T> of) => of[random.Next(of.Count)];
    bool Chance(int percent) => random.Next(100) < percent;

    /// <summary>
    /// Returns the number that was meant along with the bytes. The two can differ in what they
    /// show: a message cut to nothing still comes with its number.
    /// </summary>
    public (int Type, byte[] Bytes) Next()
    {
        var (type, sub, record, entry) = Chance(10) ? messages.First(m => m.Type == 160) : Any(messages);      // monsters come often, for the others to have an aim
        // Only the numbers change here; record and entry stay as they were picked, and that is
        // what puts one message's content under another's number.
        if (Chance(1)) (type, sub) = (random.Next(256), random.Next(256));          // another's content, or a type that nobody knows
        // True when just one of the two holds: the player's record under another number, or
        // another record under 19. Either can come only from the swap above. Fill tames the money
        // only in the player's own record, so foreign bytes read as 19 could still make an account
        // negative.
        bool strange = record == typeof(PlayerExtraInfoNoticeDef) != (type == 19);
        // Draws anew instead of mending the message. The rolls of the one thrown away are spent,
        // so the setting of Keeps changes what a seed yields.
        if (Keeps && (type is 2 or 26 || strange)) return Next();
        List<object> parts = [Fill(record)];
        // Adds none to three entries. A count inside the record is filled without regard to this,
        // so it may promise more entries than follow, or fewer.
        for (int i = entry is null ? 0 : random.Next(4); i > 0; i--) parts.Add(Fill(entry!));
        var bytes = XConvert.Join(parts)!;
        // Has to come after the filling, which puts random values into the leading fields too.
        bytes[0] = (byte)type;
        // With 0 the second byte keeps what Fill put there, since in a plain message it is
        // ordinary content.
        if (sub != 0 && bytes.Length > 1) bytes[1] = (byte)sub;
        // The upper bound of the draw is exclusive, so a cut message lacks at least one byte and
        // may be empty.
        return (type, Chance(3) ? bytes[..random.Next(bytes.Length)] : bytes);
    }

    /// <summary>
    /// Fills the public fields of a new record. Arrays keep the length that the constructor gave
    /// them and are filled element by element; an array left null and other fields that aren't
    /// primitive stay as they were built.
    /// </summary>
    object Fill(Type type)
    {
        object record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.GetValue(record) is Array array) for (int i = 0; i < array.Length; i++) array.SetValue(Number(field.Name, array.GetType().GetElementType()!), i);
            else if (field.FieldType.IsPrimitive) field.SetValue(record, Number(field.Name, field.FieldType));
        // Halving takes the top bit out of an unsigned value: 0xFFFFFFFF becomes 0x7FFFFFFF, which
        // no longer turns negative when it is read as signed.
        if (Keeps && record is PlayerExtraInfoNoticeDef player) (player.iGoldNumHigh, player.iSecondMoney) = (player.iGoldNumHigh >> 1, player.iSecondMoney >> 1);
        return record;
    }

    /// <summary>
    /// Chooses a value by the field's name and returns it boxed in the field's own type, as
    /// reflection needs it.
    /// </summary>
    object Number(string name, Type type)
    {
        bool Is(params string[] parts) => parts.Any(part => name.Contains(part, StringComparison.OrdinalIgnoreCase));
        // The first match wins, so narrow names stand before wide ones: "virtualpos" and "PosAnd"
        // also contain "pos" and would otherwise get a plain seat. A combined field holds the seat
        // above the low four bits and an error in the lowest: seat 3 with error 1 is 49. An arm
        // whose own Chance fails hands the name on to the arms below, so three in ten "num" fields
        // can still be huge.
        long value = Is("PosAnd", "PosResult") ? Any(seats) << 4 | (Chance(70) ? 0 : 1)
            : Is("virtualpos") ? 1
            : Is("result", "error") ? Chance(70) ? 0 : 1
            : Is("pos", "seat") ? Any(seats)
            : Is("fishtype") || name == "sType" ? Any(monsters)
            : Is("mainid") ? random.Next(60)
            : Is("subid") ? random.Next(3)
            : Is("roleid") ? Chance(95) ? 1 : random.Next(6)
            : Is("weaponid", "equipmentid") ? Any([30000, 30001, 0, 7])
            : Is("num") && Chance(70) ? random.Next(4)
            : name[0] == 'i' && name.Length <= 8 && Is("x", "z") && Chance(70) ? random.Next(-2000, 2000)
            : Any(numbers);
        // The casts drop the bits that don't fit: 30000 becomes 48 in a byte, and 65535 becomes -1
        // in a short. Seat 16 in a combined byte is 256 and so comes out as 0.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Byte => (byte)value,
            TypeCode.SByte => (sbyte)value,
            TypeCode.Int16 => (short)value,
            TypeCode.UInt16 => (ushort)value,
            TypeCode.Int32 => (int)value,
            TypeCode.UInt32 => (uint)value,
            TypeCode.UInt64 => (ulong)value,
            _ => value,
        };
    }
}
