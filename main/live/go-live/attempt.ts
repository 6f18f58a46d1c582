import { CONNECTION_CANCELLED } from '../connectors/connector.ts';

/** One go-live. Cancelling it takes effect at once, whichever step is pending. */
export class Attempt {
  private cancelled = false;
  private reject: (error: Error) => void = () => {};
  private readonly cancellation = new Promise<never>((_, reject) => {
    this.reject = reject;
  });

  constructor() {
    this.cancellation.catch(() => {});
  }

  cancel(): void {
    this.cancelled = true;
    this.reject(new Error(CONNECTION_CANCELLED));
  }

  /** Waits for one step; fails as soon as the streamer has ended the go-live. */
  async step<T>(work: Promise<T>): Promise<T> {
    const result = await Promise.race([work, this.cancellation]);
    if (this.cancelled) throw new Error(CONNECTION_CANCELLED);
    return result;
  }
}
