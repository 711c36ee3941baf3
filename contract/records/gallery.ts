/** A published project, as everybody sees it. */
export interface GalleryItem {
  gallery_id: number;
  /** Of its public page. */
  share_id: string;
  creator_id: number | string;
  title: string;
  /** Stands in for a missing picture. */
  description: string;
  user_name: string;
  user_avatar_url: string;
  social_media_url: string;
  cover_url: string;
  website_url: string;
  view_count: number;
  remix_count: number;
  campaign: string;
}

/** One publication of a chat. */
export interface GalleryDetail {
  /** The newest message at that time. */
  last_message_id: number;
}
