import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { GalleryCategory, GalleryUseCase } from '#contract/records/gallery-codes.ts';
import type { GalleryItem } from '#contract/records/gallery.ts';
import { MessageType } from '#contract/records/message.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import { RecordStore } from '../store/record-store.ts';
import { startChat } from '../store/start-chat.ts';

type Published = Omit<GalleryItem, 'gallery_id'> & {
  readonly chat_id: number;
  readonly last_message_id: number;
  readonly isRemixable: boolean;
};

const NOT_PUBLISHABLE = 1400010031;

export function galleryOperations({ database, chats }: Cloud): Operations {
  const gallery = new RecordStore<Published>(database, 'gallery');
  const shown = () =>
    gallery.all().map(({ id, chat_id: _chat, last_message_id: _message, isRemixable: _remix, ...item }) => ({
      ...item,
      gallery_id: id,
    }));
  const find = (id: number) => {
    const published = gallery.find(id);
    if (!published) throw new Refusal('There is no such project');
    return published;
  };
  return {
    'chat/publish_chat': post(
      {
        chat_id: z.int(),
        chat_title: z.string(),
        remix: z.boolean(),
        website_url: z.string().nullish(),
        cover_url: z.string().nullish(),
      },
      (body) => {
        const messages = chats.messages(body.chat_id);
        const [website] = Object.values(chats.find(body.chat_id)?.chat_websites ?? {}).toReversed();
        const address = website?.connect_domains?.[0]?.domain ?? body.website_url;
        const last = messages.at(-1);
        if (!address || !last) throw new Refusal('There is nothing to show', NOT_PUBLISHABLE);
        gallery.add({
          chat_id: body.chat_id,
          last_message_id: last.msg_id,
          isRemixable: body.remix,
          share_id: randomUUID(),
          creator_id: ACCOUNT.realUserID,
          title: body.chat_title,
          description: messages[0]?.msg_content ?? '',
          user_name: ACCOUNT.name,
          user_avatar_url: '',
          social_media_url: '',
          cover_url: body.cover_url ?? '',
          website_url: address,
          view_count: 0,
          remix_count: 0,
          campaign: '',
        });
      },
    ),
    'chat/remix_gallery': post({ gallery_id: z.int(), workspace_id: z.int() }, ({ gallery_id, workspace_id }) => {
      const { id, ...project } = find(gallery_id);
      if (!project.isRemixable) throw new Refusal('This project is not for copying');
      const chat = startChat(chats, workspace_id, { text: project.title });
      const { title: Title, share_id: ShareId, website_url: WebsiteUrl } = project;
      chats.addMessage(chat.chat_id, {
        msg_type: MessageType.Remix,
        msg_content: JSON.stringify({ Title, ShareId, WebsiteUrl }),
      });
      chats.update(chat.chat_id, { chat_title: Title });
      gallery.save(id, { ...project, remix_count: project.remix_count + 1 });
      return { chat_id: chat.chat_id };
    }),
    'gallery/get_remix': post({ gallery_id: z.int() }, (body) => ({ remix: find(body.gallery_id).remix_count > 0 })),
    'gallery/feed': post({ type: z.int(), limit: z.int().positive() }, ({ limit }) => ({
      galleries: shown().slice(0, limit),
      next_token: '',
    })),
    'gallery/list_category': post({ type: z.int() }, () => ({
      gallery_categories: Object.values(GalleryUseCase).map((category) => ({
        category,
        sub_category: Object.values(GalleryCategory),
      })),
    })),
    'gallery/list_detail': post({ chat_id: z.int() }, ({ chat_id }) => ({
      gallery_details: gallery.all().filter((published) => published.chat_id === chat_id),
    })),
  };
}
