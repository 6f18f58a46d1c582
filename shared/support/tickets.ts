export type SupportTicketAttachment = {
  id: string;
  fileName: string;
  fileSize: number;
  contentType: string;
  /** Works for a while only. */
  fileUrl: string;
};

export type SupportTicketMessage = {
  id: string;
  body: string;
  authorKind?: 'customer' | 'agent' | 'system';
  authorId?: string;
  authorName?: string;
  authorAvatar?: string;
  createdAt: string;
  attachments?: SupportTicketAttachment[];
};

/** A conversation with the support desk. Lists leave its messages out. */
export type SupportTicket = {
  id: string;
  userId: string;
  subject: string;
  status: string;
  createdAt: string;
  updatedAt: string;
  unreadCount?: number;
  messages?: SupportTicketMessage[];
};

export type TicketUnreadCounts = { total: number; unread: Record<string, number> };

/** A picture that was chosen and not yet sent. The interface never learns where it lies. */
export type PickedTicketImage = {
  token: string;
  fileName: string;
  fileSize: number;
  contentType: string;
  /** A data address. */
  thumbnail: string | null;
};

export type RejectedTicketImage = { fileName: string; reason: 'bad-type' | 'unreadable' | 'too-large' };

export type TicketImagePick = {
  images: PickedTicketImage[];
  rejected: RejectedTicketImage[];
  /** Good pictures for which there was no room. */
  overLimit: number;
};
