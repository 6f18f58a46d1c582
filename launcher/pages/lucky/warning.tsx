import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';

export const Warning = ({ text }: { text: string }) => <QsInlineAlert tone="warn" compact title={text} />;
