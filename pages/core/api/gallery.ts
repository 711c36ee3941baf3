import type { GalleryCardType, GalleryCategory, GalleryUseCase } from '#contract/records/gallery-codes.ts';
import type { GalleryDetail, GalleryItem } from '#contract/records/gallery.ts';
import { agentOperation } from './agent-operation.ts';

type OneProject = { gallery_id: number };

/** `status_code` of refusals with a meaning of their own. */
export const GalleryErrorCode = { NOT_PUBLISHABLE: 1400010031 } as const;

interface PublishRequest {
  chat_id: number;
  chat_title: string;
  /** Whether others may copy it. */
  remix: boolean;
  /** Only for a chat of which the service knows no website. */
  website_url?: string;
  cover_url?: string;
}

interface FeedRequest {
  type: GalleryCardType;
  limit: number;
  category?: GalleryUseCase | GalleryCategory;
  next_token?: string;
  sort_type?: 'recommend' | 'popular' | 'recent' | '';
  campaign?: string;
}

/** Projects that users show to everybody, and copies of them. */
export const galleryPublishApi = {
  publishChat: agentOperation<PublishRequest>('chat/publish_chat'),
  remixGallery: agentOperation<OneProject & { workspace_id: number }, { chat_id: number }>('chat/remix_gallery'),
  /** Whether the user has copied it before. */
  getRemix: agentOperation<OneProject, { remix: boolean }>('gallery/get_remix'),
};

export const galleryFeedApi = {
  fetchGalleryFeed: agentOperation<FeedRequest, { galleries: GalleryItem[]; next_token: string }>('gallery/feed'),
  fetchGalleryCategories: agentOperation<
    Pick<FeedRequest, 'type'>,
    { gallery_categories: { category: string; sub_category: string[] }[] }
  >('gallery/list_category'),
  fetchGalleryDetail: agentOperation<{ chat_id: number }, { gallery_details: GalleryDetail[] }>('gallery/list_detail'),
};
