import type { Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

export interface NotificationOptions {
  title: string;
  body: string;
  icon?: string;
  silent?: boolean;
  /** Handed back unchanged when the notification is clicked. */
  data?: { chatId?: number; [field: string]: unknown };
}

export const notificationBridge = {
  showNotification: operation<(options: NotificationOptions) => Outcome>('notification:show'),
  onNotificationClick: event<NonNullable<NotificationOptions['data']>>('notification:click'),
};
