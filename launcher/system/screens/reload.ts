/** The main process, the stream and the games go on; only the page begins afresh. */
export const reload = (): void => location.reload();
