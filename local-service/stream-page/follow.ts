const RETRY_MS = 2000;

const isGone = (link: string): Promise<boolean> =>
  fetch(link, { method: 'HEAD' }).then(
    ({ status }) => status === 404,
    () => false,
  );

/** Listens to a link's events, and reconnects for as long as the link exists. */
export function follow(link: string, onEvent: (json: string) => void, onGone: () => void): void {
  const socket = new WebSocket(`${link.replace('http', 'ws')}/events`);
  socket.addEventListener('message', ({ data }) => onEvent(data));
  socket.addEventListener('close', async () => {
    // A socket doesn't tell why it was refused.
    if (await isGone(link)) onGone();
    else setTimeout(() => follow(link, onEvent, onGone), RETRY_MS);
  });
}
