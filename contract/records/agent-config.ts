// What the service switches on and limits for the agent; every field may be absent.

/** A scenario of the start screen. */
export interface ChatSceneTab {
  name: string;
  /** SVG markup. */
  icon?: string;
  iconColor?: string;
  /** "schedule", "research", "education", "image", "website", "video" or "ppt". */
  type?: string;
  data?: ScenarioItem[];
}
export interface ScenarioItem {
  prompt: string;
  imgUrl?: string;
  videoUrl?: string;
  pptImages?: string[];
}

/** Scenarios by page language. */
type SceneTabs = Partial<Record<'en' | 'zh', ChatSceneTab[]>>;

export interface ShowCaseModalConfig {
  enable?: boolean;
  title?: string;
  description?: string;
  btn_text?: string;
}
export interface ShowCaseEntry {
  src: string;
  prompt: string;
}
export interface ShowCaseListConfig extends ShowCaseModalConfig {
  cases_list?: ShowCaseEntry[];
}
export interface UpdateModalConfig {
  /** The version of the announcement. */
  update_time?: number;
  /** Empty or absent: for everybody. */
  white_list_user_ids?: string[];
  title?: string;
  title_tags?: string[];
  title_tag?: string;
  /** HTML markup, as are the pictures. */
  content?: string;
  side_pic_svg?: string;
  bottom_btn_type?: string;
  bottom_btn_link?: string;
  bottom_btn_text?: string;
  height?: number;
}

export interface AgentConfig {
  enable_experts?: boolean;
  enable_experts_desktop?: boolean;
  enable_second_edit?: boolean;
  enable_water_mark?: boolean;
  /** Chats made since then can be rolled back. */
  enable_checkpoint_timestamp?: number;
  sub_agent_mode?: {
    enable_project_setting?: boolean;
    enable_rollback?: boolean;
    name_limit?: number;
    description_limit?: number;
    system_prompt_limit?: number;
  };
  /** Tokens. */
  instructions_limit?: number;
  /** MB. */
  max_upload_file_size?: number;
  file_accept_types?: string[];
  chat_scene_tabs_config?: SceneTabs;
  desktop_chat_scene_tabs_config?: SceneTabs;
  /** Address of the picture that leads a phone to the users' group in WeChat. */
  wechat_qrcode?: string;
  show_case_modal?: ShowCaseModalConfig;
  show_cases_list_modal?: ShowCaseListConfig;
  update_modal?: UpdateModalConfig;
  [field: string]: unknown;
}
