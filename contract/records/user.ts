/** One project of the user's Supabase account, or one organization without projects. */
export interface SupabaseConfigEntry {
  organization_id: string;
  organization_name?: string;
  project_id?: string;
  project_name?: string;
  supabase_url?: string;
  supabase_anon_key?: string;
  access_token?: string;
  /** Milliseconds. */
  access_token_expires_at?: number;
  refresh_token?: string;
  region?: string;
  status?: string;
}

/** The settings that the service keeps for the user; it takes and gives the record whole. */
export interface UserExtraInfo {
  supabase_config_list?: SupabaseConfigEntry[];
  /** JSON text: the tokens of the Google connectors. */
  google_auth_json?: string;
  [field: string]: unknown;
}

export interface UserInfo {
  userID?: string;
  realUserID?: string;
  name?: string;
  avatarInfo?: { small?: string; [size: string]: unknown };
  email?: string;
  phone?: string;
  subUserName?: string;
  subUserAvatar?: string;
  subUserSocialMediaUrl?: string;
  [field: string]: unknown;
}

/** The answer to a sign-in. */
export interface SignInRecord {
  token?: string;
  userID?: string;
  realUserID?: string;
  userName?: string;
  username?: string;
  webAvatar?: { small?: string; [size: string]: unknown };
  userMail?: string;
  email?: string;
  createTime?: number;
  subUserName?: string;
  subUserAvatar?: string;
  subUserSocialMediaUrl?: string;
  /** 1 for a new account, 0 for an existing one. */
  isRegister?: number;
  op_ticket?: string;
  [field: string]: unknown;
}
