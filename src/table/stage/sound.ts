import { logger } from '../../common/logger.ts';
import { UserPreferencesProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';

const numbered = (name: string, from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => `${name}_${from + index}`);

/** All that a table can sound like, in `assets/audio/`. */
export const tableSounds = [
  ...['play_card', 'deal_card', 'selected_card', 'tidy_reset', 'grade', 'bomb', 'joker_bomb', 'bg_music'],
  ...['boy_fold', 'boy_wind', 'boy_first', 'boy_second', 'boy_third'],
  ...[...numbered('boy_card', 1, 15), ...numbered('boy_dui', 1, 15), ...numbered('boy_san_zhang', 2, 14)],
  ...['triple_with_pair', 'wood_plate', 'steel_plate', 'straight', 'straight_flush'].map((play) => `boy_${play}`),
  ...['four', 'five', 'six', 'seven', 'eight', 'nine', 'ten', 'joker'].map((size) => `boy_${size}_bomb`),
].map((name) => `${name}.mp3`);

/** The sounds of one table: loaded when it opens, so that none comes late, and silent for good once it closes. */
export class TableSound {
  private readonly context = new AudioContext();
  private readonly buffers = new Map<string, AudioBuffer>();
  private readonly playing = new Map<string, AudioBufferSourceNode[]>();

  /** A file that can't be loaded stays silent; the table opens all the same. */
  async initAudio(): Promise<void> {
    await Promise.all(
      tableSounds.map(async (file) => {
        try {
          const reply = await fetch(`assets/audio/${file}`);
          if (!reply.ok) throw new Error(`${file}: ${reply.status}`);
          this.buffers.set(file, await this.context.decodeAudioData(await reply.arrayBuffer()));
        } catch (e) {
          if (this.context.state !== 'closed') logger.error('Error while playing sound: ', e);
        }
      }),
    );
  }

  /** A sound that begins anew when it is asked for again. */
  playSound = (file: string) => this.play(file, 1);
  /** A sound of quick plays, which may overlap. */
  playCardSound = (file: string) => this.play(file, 4);
  dealCardSound = () => this.play('deal_card.mp3', 20);

  dispose(): void {
    if (this.context.state !== 'closed') void this.context.close();
  }

  private play(file: string, atOnce: number): void {
    const { context } = this;
    const buffer = this.buffers.get(file);
    if (!buffer || context.state === 'closed' || !read(UserPreferencesProvider).gameSound) return;
    // Before the first touch, and after a call, the browser holds all sound back. What waited would come out all at once.
    if (context.state !== 'running') return void context.resume().catch(() => {});
    const playing = this.playing.get(file) ?? [];
    if (playing.length >= atOnce) playing.shift()?.stop();
    const source = new AudioBufferSourceNode(context, { buffer });
    source.connect(context.destination);
    source.start();
    source.onended = () =>
      this.playing.set(
        file,
        this.playing.get(file)!.filter((other) => other !== source),
      );
    this.playing.set(file, [...playing, source]);
  }
}
