/** An audio element for tests. It plays nothing, and moves only when the test says so. */
export class FakeAudio extends EventTarget {
  /** Every element since the test began, the oldest first. */
  static all: FakeAudio[] = [];
  /** Output devices that can't be used. */
  static missingDevices: string[] = [];

  /** How long it takes until a start is told. */
  static startMs = 0;

  src: string;
  volume = 1;
  currentTime = 0;
  paused = true;
  ended = false;
  error: { code: number; message: string } | null = null;
  sinkId = '';
  /** What was started, in order: the address and the device. */
  starts: [src: string, device: string][] = [];

  constructor(src = '') {
    super();
    this.src = src;
    FakeAudio.all.push(this);
  }

  async setSinkId(device: string): Promise<void> {
    if (FakeAudio.missingDevices.includes(device)) throw new DOMException('Gone', 'NotFoundError');
    this.sinkId = device;
  }

  async play(): Promise<void> {
    this.paused = false;
    this.error = null;
    this.starts.push([this.src, this.sinkId]);
    await (FakeAudio.startMs && new Promise((resolve) => setTimeout(resolve, FakeAudio.startMs)));
    this.dispatchEvent(new Event('playing'));
  }

  pause(): void {
    this.stop();
  }

  /** Like the platform, it says nothing when the sound didn't play. */
  private stop(): void {
    if (this.paused) return;
    this.paused = true;
    this.dispatchEvent(new Event('pause'));
  }

  removeAttribute(): void {
    this.src = '';
  }

  load(): void {}

  get isPlaying(): boolean {
    return !this.paused;
  }

  playToEnd(): void {
    this.ended = true;
    this.stop();
    this.dispatchEvent(new Event('ended'));
  }

  fail(): void {
    this.error = { code: 4, message: 'Not found' };
    this.dispatchEvent(new Event('error'));
  }
}
