/*
 * Fills the widgets of one card from its table row and from the player's level for it. Init picks
 * the picture and the way to show quality by picType, then sets the name and the stars.
 * CardItemGet and CardItemDetail each use one of these for the basic display, and the latter also
 * reads cardID back to know which card is shown. Widgets that are not set are skipped, so layouts
 * can leave some out.
 */
using System.Globalization;
using Engine;
using WidgetKit;

public class CardItemBase : Component
{
    public enum CardPictureType { PICTURETYPE_HEAD = 0, PICTURETYPE_HALF = 1, PICTURETYPE_FULL = 2 }

    const string Pictures = "Texture/Card/";

    public Label? cardName;
    public Sprite? cardPicSprite;
    public TextureWidget? cardPicTexture;
    /// <summary>A sprite in the colour of the card's quality.</summary>
    public Sprite? cardQulityPic;
    /// <summary>A frame that looks different for each quality.</summary>
    public Sprite? cardQulityFrame;
    public SceneObject?[] levelStars = [];
    public Label? cardLevelNum;
    /// <summary>The ID of the card, or 0 for none.</summary>
    public int cardID;
    public CardPictureType picType;

    public void Init(int cardID)
    {
        // An unknown ID returns before cardID is set, so the previous card stays.
        if (CardManager.GetCardMainTab(cardID) is not { } row) return;
        this.cardID = cardID;
        var quality = (CardManager.CardQuality)row.Quality;
        switch (picType)
        {
            case CardPictureType.PICTURETYPE_HEAD:
                if (cardPicSprite != null) cardPicSprite.SpriteName = row.CardHeadPic;
                ShowTint(quality);
                break;
            case CardPictureType.PICTURETYPE_HALF:
                ShowPicture(row.CardHalfPic);
                // Half pictures show quality with the frame, the others with the tint. Each case
                // turns the other widget off, because it may be left on from an earlier display.
                if (cardQulityFrame != null) (cardQulityFrame.Enabled, cardQulityFrame.SpriteName) = (true, CardManager.GetCardQualitySpriteName(quality));
                if (cardQulityPic != null) cardQulityPic.Enabled = false;
                break;
            case CardPictureType.PICTURETYPE_FULL:
                ShowPicture(row.CardFullPic);
                ShowTint(quality);
                break;
        }
        cardName.SetText(row.Name);
        // Without player data the level is shown as 0.
        SetCardLevelStar(CardManager.Mine?.LevelOf(cardID) ?? 0);
    }

    void ShowPicture(string? name)
    {
        // A row without a picture name leaves the previous picture in place.
        if (cardPicTexture != null && !string.IsNullOrEmpty(name)) cardPicTexture.Texture = ResourceManager.LoadResource(Pictures + name, typeof(Texture)) as Texture;
    }

    void ShowTint(CardManager.CardQuality quality)
    {
        if (cardQulityPic != null) (cardQulityPic.Enabled, cardQulityPic.Colour) = (true, CardManager.GetCardColor(quality));
        if (cardQulityFrame != null) cardQulityFrame.Enabled = false;
    }

    public void SetCardLevelStar(int level)
    {
        cardLevelNum.SetText(level.ToString(CultureInfo.InvariantCulture));
        // At level 3 the stars 0 to 2 are lit. A level above the number of stars lights them all,
        // and only the label shows the exact value.
        for (var i = 0; i < levelStars.Length; i++)
            if (levelStars[i].Lives(out var star)) star.Active = i < level;
    }

    /// <summary>
    /// Resets the ID, level and tint. The name, picture and frame stay until the next Init.
    /// </summary>
    public void Clear()
    {
        cardID = 0;
        SetCardLevelStar(0);
        if (cardQulityPic != null) cardQulityPic.Enabled = false;
    }
}
