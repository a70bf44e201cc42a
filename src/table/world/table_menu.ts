/*
 * Builds the settings button and the panel it opens. MenuBtn holds at most one MenuView and builds
 * a new one at each opening, so the rows fit the match as it stands at that moment. A row is
 * either a switch, which stays open and keeps its value in the model or the account preferences,
 * or a command, which runs and then closes the menu. Hiding the button closes the menu as well.
 */
import { HttpApi } from '../../api/http_api.ts';
import { GameType } from '../../common/enums.ts';
import { KtSharedPreferences } from '../../common/preferences.ts';
import { UserPreferencesProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { userRequest } from '../../ui/feedback/request.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { VisibleRoundedRectComponent } from '../stage/boxes.ts';
import {
  Component,
  leftMiddle,
  type Pair,
  VisibleButtonComponent,
  VisibleSpriteButtonComponent,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { LayoutComponent } from '../stage/layout.ts';
import { picture } from '../stage/pictures.ts';
import type { TextLook } from '../stage/text.ts';
import { callReferee } from './corner_buttons.tsx';

const common = (name: string) => picture(`assets/images/gameGd/common/${name}.png`);
const menu = common('menu');
const arrow = common('arrow');
const blackArrow = common('black_arrow');
const question = common('question');
const bell = common('Call_img');
const on = common('btn_oppen');
const off = common('btn_colse');
const pause = picture('assets/images/gameGd/replay/pause.png');
const play = picture('assets/images/gameGd/replay/play.png');

const look: TextLook = { size: 42, weight: 300 };
const rowSize: Pair = [560, 180];
/**
 * MenuBtn reads the stored choice under this key and the card type row writes it. Both must use
 * the same key, or the choice is lost at the next start.
 */
const preference = 'MultiCardTypeSelect';

/** Opens the settings of the table. */
export class MenuBtn extends Component {
  /**
   * Set while the panel is open. showMenuView goes by it to decide between opening and closing, so
   * close has to reset it.
   */
  private menuView?: Component;

  constructor(private readonly game: GdGame) {
    super();
    const position: Pair = [1100, -game.height / 2 + 110];
    this.addChild(new VisibleSpriteButtonComponent(menu, () => this.showMenuView(), { size: [120, 120], position }));
    // The stored value arrives later, and until then the model keeps the one it has. Nothing
    // stored counts as off.
    void KtSharedPreferences.getBool(preference).then((isOn) => {
      game.gameModel.isMultiCardTypeSelect = isOn ?? false;
    });
  }

  /**
   * An accessor that overrides the setter alone would hide the inherited getter, and reading
   * isVisible would give undefined.
   */
  override get isVisible(): boolean {
    return super.isVisible;
  }

  override set isVisible(isVisible: boolean) {
    super.isVisible = isVisible;
    // Otherwise the panel would be open again as soon as the button comes back.
    if (!isVisible) this.close();
  }

  /** A second finger on the button closes it again. */
  showMenuView(): void {
    if (this.menuView) this.close();
    else this.menuView = this.addChild(new MenuView(this.game, () => this.close()));
  }

  private close(): void {
    // The children go too, which marks the switches as destroyed. An answer that comes in later
    // finds them so and leaves them alone.
    this.menuView?.destroy({ children: true });
    this.menuView = undefined;
  }
}

/** The panel under the button. A tap beside it closes it. */
class MenuView extends Component {
  constructor(
    private readonly game: GdGame,
    private readonly close: () => void,
  ) {
    super();
    const { height, gameModel } = game;
    // Made before the layout because the card type row toggles it, but added after it so that it
    // is drawn over the rows.
    const help = helpPanel();
    // Sound and card types have a row in every match. Spectators and four-person individual
    // matches get no referee row, and the pause row depends on mayPause, so there are two to four
    // rows.
    const layout = new LayoutComponent(
      [
        this.soundRow(),
        this.cardTypeRow(() => {
          help.isVisible = !help.isVisible;
        }),
        ...(gameModel.mMatchType === GameType.fourPersonIndividual || gameModel.isSpectator ? [] : [this.refereeRow()]),
        ...(gameModel.mayPause() ? [this.pauseRow()] : []),
      ],
      { size: [rowSize[0], 0], position: [rowSize[0] / 2, 0], anchor: [0.5, 0] },
    );
    const mBoxBg = new VisibleRoundedRectComponent(
      '#1E242A',
      { size: layout.size, position: [870, -height / 2 + 170], anchor: [0.5, 0] },
      20,
    );
    mBoxBg.addChild(new VisibleSpriteComponent(arrow, { size: [37, 22], position: [514, 0] }), layout, help);
    // The screen-high button goes in first and so lies under the panel, which keeps the taps on
    // the rows' own buttons from closing the menu.
    this.addChild(new VisibleButtonComponent(close, { size: [2400, height] }), mBoxBg);
  }

  /**
   * The switch turns at the tap, but the stored preference changes only when the request succeeds.
   * With sound on, a tap sends 1; if that fails, gameSound is still true and the switch goes back
   * to on.
   */
  private soundRow(): Component {
    const preferences = read(UserPreferencesProvider);
    let isSending = false;
    const mAudioBtn = new Switch(preferences.gameSound === true, async (isOn) => {
      if (!isSending) {
        isSending = true; // the answers to two taps could overtake each other
        const isTaken = await userRequest(this.game.view, () => HttpApi.updateUserPreferences(isOn ? 2 : 1));
        if (isTaken) preferences.setGameSound(isOn);
        isSending = false;
      }
      // Also reached by a tap during a running request. That tap sends nothing, and the switch
      // returns to the stored value until the first answer settles it.
      mAudioBtn.isOn = preferences.gameSound === true;
    });
    return row('音效', mAudioBtn);
  }

  /**
   * No server is asked here: the model changes at once, and storing the choice runs on without
   * being waited for.
   */
  private cardTypeRow(toggleHelp: () => void): Component {
    const { gameModel } = this.game;
    const mCardTypeSelectBtn = new Switch(gameModel.isMultiCardTypeSelect, (isOn) => {
      gameModel.isMultiCardTypeSelect = isOn;
      void KtSharedPreferences.setBool(preference, isOn);
    });
    const line = row('多牌型选择', mCardTypeSelectBtn);
    line.addChild(
      new VisibleButtonComponent(toggleHelp, { size: [280, 64], position: [180, 90] }),
      new VisibleSpriteComponent(question, { size: [44, 44], position: [290, 90] }),
    );
    return line;
  }

  private refereeRow(): Component {
    const icon = new VisibleSpriteComponent(bell, { size: [41.8, 39.6], position: [480, 90] });
    return this.commandRow('呼叫裁判', icon, () => callReferee(this.game));
  }

  /** While a pause runs out, the match goes on by itself. */
  private pauseRow(): Component {
    // sendPause is called apart from its game, so it must not need the game as its "this".
    const { gameModel, sendPause } = this.game;
    // Read once, so text, icon and command agree for as long as this panel lives. A pause that
    // begins or ends meanwhile shows at the next opening.
    const isPaused = OverlayManager.isOverlayVisible('pasueOverlay');
    const icon = new VisibleSpriteComponent(isPaused ? play : pause, { size: [60, 60], position: [480, 90] });
    return this.commandRow(isPaused ? '恢复比赛' : '暂停比赛', icon, () => {
      // A tap on resume before the pause time has ended sends nothing and just closes the menu.
      if (!isPaused) sendPause(1);
      else if (gameModel.pauseLeftTimeIsEnd) sendPause(2);
    });
  }

  /**
   * One button covers the whole row. The command runs first, since closing destroys the row it was
   * tapped on.
   */
  private commandRow(text: string, icon: Component, run: () => void): Component {
    const choose = () => {
      run();
      this.close();
    };
    return row(text, icon, new VisibleButtonComponent(choose, { size: rowSize, position: [280, 90] }));
  }
}

/**
 * Positions count within the row's 560 by 180. The parts are added last, so a button among them
 * lies above the text and the dividing line.
 */
function row(text: string, ...parts: Component[]): Component {
  const line = new Component({ size: rowSize });
  line.addChild(
    new VisibleTextComponent(text, look, { position: [42, 90], anchor: leftMiddle }),
    new VisibleRoundedRectComponent('#29333B', { size: [500, 1], position: [30, 170] }),
    ...parts,
  );
  return line;
}

/**
 * A tap turns the switch first and then reports the new value. Setting isOn from outside reports
 * nothing, so a callback can turn it back without calling itself again.
 */
class Switch extends VisibleSpriteButtonComponent {
  private value: boolean;

  constructor(isOn: boolean, onChange: (isOn: boolean) => void) {
    // Written before super, where "this" can't be used yet. That works because the function runs
    // at a tap, long after construction.
    const toggle = () => {
      this.isOn = !this.isOn;
      onChange(this.isOn);
    };
    super(isOn ? on : off, toggle, { size: [118, 64], position: [460, 90] });
    this.value = isOn;
  }

  get isOn(): boolean {
    return this.value;
  }

  set isOn(isOn: boolean) {
    if (this.destroyed) return; // the menu was closed before the answer came
    this.value = isOn;
    this.sprite = isOn ? on : off;
  }
}

function helpPanel(): Component {
  const panel = new VisibleRoundedRectComponent('#000000E6', { size: [600, 320], position: [-25, 340] }, 20);
  const line = (text: string, position: Pair, color: string) =>
    new VisibleTextComponent(text, { ...look, color }, { position, anchor: leftMiddle });
  // The first line has two colours and therefore two texts at the same height. The other lines
  // follow 58 apart.
  panel.addChild(
    new VisibleSpriteComponent(blackArrow, { size: [59, 42], position: [310, 0] }),
    line('多牌型选择：', [48, 72], '#E5E5E5'),
    line('当手牌包含逢', [300, 72], '#999999'),
    line('人配时，若选中的牌能组合', [48, 130], '#999999'),
    line('成多种牌型，出牌时可自主', [48, 188], '#999999'),
    line('选择想要打出的牌型。', [48, 246], '#999999'),
  );
  panel.isVisible = false;
  return panel;
}
