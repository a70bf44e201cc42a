import { logger } from './logger.ts';

/** The two short sounds of the interface. A new sound cuts off the one before; until the engine is ready all is silent. */
class Audio {
  private context?: AudioContext;
  private playing?: AudioBufferSourceNode;
  private sounds = new Map<string, Promise<AudioBuffer>>();

  constructor() {
    try {
      this.context = new AudioContext();
    } catch (e) {
      logger.error('KtAudio _initAudio e: ', e);
    }
  }

  tap = () => this.playSound('tap', 'assets/audio/btn_click.mp3');
  notify = () => this.playSound('notify', 'assets/audio/message_notify.mp3');

  private async playSound(operation: string, path: string): Promise<void> {
    const { context } = this;
    // Before the first touch, and after a call, the browser holds all sound back. What waited would come out late.
    if (context?.state !== 'running') return void context?.resume().catch(() => {});
    try {
      const buffer = await this.load(context, path);
      this.playing?.stop();
      const source = new AudioBufferSourceNode(context, { buffer });
      source.connect(context.destination);
      source.start();
      this.playing = source;
    } catch (e) {
      logger.error(`KtAudio ${operation} e: `, e);
    }
  }

  private load(context: AudioContext, path: string): Promise<AudioBuffer> {
    const loading =
      this.sounds.get(path) ??
      fetch(path)
        .then((reply) => reply.arrayBuffer())
        .then((bytes) => context.decodeAudioData(bytes));
    this.sounds.set(path, loading);
    loading.catch(() => this.sounds.delete(path)); // the next tap tries again
    return loading;
  }
}

let instance: Audio | undefined;

export const KtAudio = {
  get instance(): Audio {
    instance ??= new Audio();
    return instance;
  },
};
