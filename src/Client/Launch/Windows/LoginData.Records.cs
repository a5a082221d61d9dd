/*
 * Defines the records behind the login state: the account, its characters, the servers, the pages
 * of the server list and the platform addresses. An account starts with SetTestData or SetTVData,
 * which fix the connection type; SetAccountInfo then adds the identity, and CleanData ends it. The
 * server records convert text in their constructors, where unreadable numbers become 0 and missing
 * addresses become empty strings.
 */
using System.Globalization;
using Engine;

public partial class LoginData
{
    public class AccountData
    {
        public enum ConnnectType { NONE = 0, TEST = 1, TRVN = 2 }

        public string m_account = "";
        public string m_validateInfo = "";
        public string m_userID = "";
        public bool m_bInit;
        public ConnnectType m_connectType;
        public string m_oid = "";
        public string m_accessToken = "";
        public int m_gameServerValidateInfo;

        /// <summary>
        /// Clears the validation data and user ID, so nothing of an earlier login remains. The
        /// account name is already known here, so it is remembered at once.
        /// </summary>
        public void SetTestData(string account)
        {
            (m_account, m_bInit, m_connectType) = (account, true, ConnnectType.TEST);
            m_validateInfo = m_userID = "";
            PlayerPreferenceData.LastAccount = account;
        }

        /// <summary>
        /// Does not write LastAccount, since the account name is still unknown. SetAccountInfo
        /// later stores the user ID in its place.
        /// </summary>
        public void SetTVData(string validateInfo)
        {
            (m_validateInfo, m_bInit, m_connectType) = (validateInfo, true, ConnnectType.TRVN);
            m_userID = m_account = "";
        }

        public void SetAccountInfo(string userID, string oid, string accessToken, int gameServerValidateInfo)
        {
            m_userID = userID;
            // A test login keeps the account name that SetTestData saved, while other types are
            // remembered by user ID. The connection type must therefore be set before this method
            // runs.
            if (m_connectType != ConnnectType.TEST) PlayerPreferenceData.LastAccount = userID;
            PlayerPreferenceData.UserID = userID;
            (m_oid, m_accessToken, m_gameServerValidateInfo) = (oid, accessToken, gameServerValidateInfo);
        }

        /// <summary>
        /// Also wipes the remembered account and user ID from the preferences, which
        /// LoginData.Forget does not do when it replaces the object.
        /// </summary>
        public void CleanData()
        {
            (m_bInit, m_gameServerValidateInfo, m_connectType) = (false, 0, ConnnectType.NONE);
            m_account = m_validateInfo = m_userID = "";
            PlayerPreferenceData.LastAccount = PlayerPreferenceData.UserID = "";
        }
    }

    public class PlayerRoleData : IComparable
    {
        /// <summary>The index of the character in the account's list.</summary>
        public ulong guid;
        public int type;
        public string name;
        public int level;
        public int ModelVisualID;
        public int WeaponID;
        public int WeaponEffectGem;
        public int[] chaEquipVisual = new int[(int)GlobalDefine.EquipVisual.EQUIPVISUAL_MAX];
        public uint nFashionHairColor;
        public uint nFashionEquipColor;
        public int nLingYunBuffID;
        public int nFaXiangBuffID;

        public PlayerRoleData(ulong guid, int type, string name, int level, int ModelVisualID, ushort[]? EquipVisualIDs, uint nFashionHairColor,
            uint nFashionEquipColor, int nLingYunBuffID, int nFaXiangBuffID)
        {
            (this.guid, this.type, this.name, this.level, this.ModelVisualID) = (guid, type, name, level, ModelVisualID);
            (this.nFashionHairColor, this.nFashionEquipColor) = (nFashionHairColor, nFashionEquipColor);
            (this.nLingYunBuffID, this.nFaXiangBuffID) = (nLingYunBuffID, nFaXiangBuffID);
            // A null array copies nothing. With fewer IDs than slots, the remaining slots stay 0,
            // and surplus IDs are dropped.
            for (var i = 0; i < Math.Min(EquipVisualIDs?.Length ?? 0, chaEquipVisual.Length); i++) chaEquipVisual[i] = EquipVisualIDs![i];
        }

        /// <summary>
        /// Leaves the equipment slots, colors and buffs at 0. UpdateChaEquipVisual can fill the
        /// slots later.
        /// </summary>
        public PlayerRoleData(ulong guid, int type, string name, int level, int ModelVisualID, int WeaponID, int WeaponEffectGem)
            : this(guid, type, name, level, ModelVisualID, null, 0, 0, 0, 0) =>
            (this.WeaponID, this.WeaponEffectGem) = (WeaponID, WeaponEffectGem);

        /// <summary>Used by scripts for sorting. Never returns 0.</summary>
        public int CompareTo(object? other) => guid < ((PlayerRoleData)other!).guid ? -1 : 1;

        /// <summary>
        /// Copies the values instead of keeping the caller's array, so later changes to that array
        /// have no effect here. Slots beyond the end of a shorter array keep their earlier values.
        /// </summary>
        public void UpdateChaEquipVisual(int[] chaEquipVisual) =>
            Array.Copy(chaEquipVisual, this.chaEquipVisual, Math.Min(chaEquipVisual.Length, this.chaEquipVisual.Length));
    }

    public class ServerListData
    {
        public int m_id;
        public string m_name;
        public string m_ip;
        public int m_port;
        public string m_ip_proxy;
        public int m_port_proxy;

        /// <summary>A value of <see cref="ServerListItem.State"/>.</summary>
        public int m_state;

        /// <summary>Above 0 for a recommended server.</summary>
        public int m_type;
        public string m_serverId;

        public ServerListData(string id, string name, string ip, string port, string state, string type, string serverId, string ip_proxy, string port_proxy)
        {
            (m_name, m_ip, m_serverId, m_ip_proxy) = (name, ip, serverId, ip_proxy);
            // A failed parse sets the field to 0, and the server is still created. The ID matters
            // most, because GetServerListDataByID finds servers by it. A type of 0 keeps the
            // server out of the recommended ones.
            if (!Parse(id, out m_id)) Log.Error("id parse error");
            if (!Parse(port, out m_port)) Log.Info("port parse error");
            if (!Parse(port_proxy, out m_port_proxy)) Log.Info("port_proxy parse error");
            if (!Parse(state, out m_state)) Log.Info("state parse error");
            if (!Parse(type, out m_type)) Log.Info("type parse error");
        }

        /// <summary>
        /// The invariant culture keeps the result independent of the device's language. Surrounding
        /// spaces and a leading sign are accepted, but group separators are not: " 8080 " gives
        /// 8080, while "8,080" fails.
        /// </summary>
        static bool Parse(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    /// <summary>A page of the server list. It starts at a position in the list, and ends where the next page starts.</summary>
    public class ServerPageData(int pagePos, string pageName)
    {
        public int m_pagePos = pagePos;
        public string m_pageName = pageName;
    }

    /// <summary>Addresses from the account platform. If there are two of a kind, they are separated by ";".</summary>
    public class ServerRegionData
    {
        public string host;
        public string port;
        public int status;
        public string resource_url;
        public string resource_secondUrl;
        public string serverlist_url;
        public string serverlist_url_tx;

        public ServerRegionData(string host, string port, int status, string? resource_url, string? serverlist_url)
        {
            (this.host, this.port, this.status) = (host, port, status);
            (this.resource_url, resource_secondUrl) = Split(resource_url);
            (this.serverlist_url, serverlist_url_tx) = Split(serverlist_url);
        }

        /// <summary>
        /// Null counts as empty, so neither result is ever null. "a" gives ("a", ""), and "a;b;c"
        /// gives ("a", "b") without the third address.
        /// </summary>
        static (string First, string Second) Split(string? addresses) => (addresses ?? "").Split(';') switch
        {
            [var only] => (only, ""),
            [var first, var second, ..] => (first, second),
            _ => ("", ""),
        };
    }
}
