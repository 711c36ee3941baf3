import { ToolType } from '#contract/records/tool-type.ts';
import type { TextKey } from '../translate.ts';

/** What kind of work a tool does, as its picture shows it. */
export type ToolKind = 'file' | 'terminal' | 'browser' | 'search';

export interface Tool {
  /** The names under which the agent calls it, letter by letter: "Bash" is listed, "BASH" is not. */
  readonly names?: readonly string[];
  /** Work in a terminal, if nothing is said. */
  readonly kind?: ToolKind;
  /** Its title, where that doesn't bear the type's name: "tool_append_file". Null: it has none. */
  readonly text?: TextKey | null;
  /** Runs another agent. */
  readonly isAgent?: true;
  /** Lists of tasks, requests for a database, to-do lists, and the types of which only the call's name says more. */
  readonly group?: 'taskList' | 'database' | 'todo' | 'nameBased';
  /** Not to be seen in the chat. */
  readonly isHidden?: true;
  /** Whether its step opens a view of its own. If nothing is said, the service decides. */
  readonly hasDetails?: boolean;
}

/** For steps that show keys, or anything else that no user should read. */
const IN_TEST_BUILDS = __BUILD_ENV__ === 'prod' ? false : undefined;

const TOOLS: Readonly<Record<keyof typeof ToolType, Tool>> = {
  AppendFile: { names: ['append_file'], kind: 'file', text: 'tool_file_append' },
  ExtractContentFromWebsites: {
    names: ['extract_content_from_websites'],
    kind: 'browser',
    text: 'tool_extract_content_from_website',
  },
  BrowserUse: { names: ['browser_use'], kind: 'browser' },
  Deploy: { names: ['deploy'] },
  InitReactProject: { names: ['init_react_project'] },
  ListWorkspace: { names: ['list_workspace'], kind: 'file' },
  FileGrepSearch: { names: ['file_grep_search'], kind: 'file' },
  FileFindByName: { names: ['file_find_by_name'], kind: 'file' },
  AskHuman: { names: ['ask_human', 'ask_user'], hasDetails: false },
  GetDataSourceDesc: { names: ['get_data_source_desc'], kind: 'search', isHidden: true, hasDetails: false },
  Bash: { names: ['bash', 'Bash'] },
  StrReplaceEditor: { names: ['str_replace_editor'] },
  StartProcess: { names: ['start_process'] },
  StopProcess: { names: ['stop_process'] },
  GetProcessOutput: { names: ['get_process_output'], text: 'tool_get_processes_output' },
  ReadFile: { names: ['read_file', 'file_read', 'Read'], kind: 'file' },
  ReadMultipleFiles: { names: ['read_multiple_files', 'multiple_files_read'], kind: 'file' },
  FileStrReplace: { names: ['file_str_replace'], kind: 'file' },
  BatchSearchGoogle: { names: ['batch_web_search', 'batch_web_detail_search'], kind: 'search' },
  UseTerminal: { names: ['use_terminal'] },
  View: { names: ['view'], kind: 'file' },
  StrReplace: { names: ['str_replace'] },
  Create: { names: ['create'], kind: 'file' },
  Append: { names: ['append'], kind: 'file' },
  Insert: { names: ['insert'], kind: 'file' },
  UndoEdit: { names: ['undo_edit'], kind: 'file' },
  TaskDone: { names: ['task_done'], hasDetails: false },
  Think: { names: ['think'], isAgent: true },
  WriteFile: { names: ['write_file', 'file_write', 'Write'], kind: 'file' },
  WriteMultipleFiles: { names: ['write_multiple_files', 'multiple_files_write'], kind: 'file' },
  ExtractContent: { names: ['extract_content'] },
  ReadImages: { names: ['read_images', 'look_pictures', 'look_picture'] },
  ReadImgUrls: { names: ['read_img_urls', 'look_pictures_urls'] },
  UnderstandImages: { names: ['understand_images', 'images_understand'] },
  ReadAudios: { names: ['read_audios', 'audios_read', 'listen_audios', 'listen_audio'] },
  UnderstandAudios: { names: ['understand_audios', 'audios_understand'] },
  Reflect: { names: ['reflect'], isAgent: true },
  GetApiKey: { names: ['get_api_key'], isHidden: true, hasDetails: false },
  VideosRead: { names: ['videos_read', 'watch_videos', 'watch_video'] },
  VideosUnderstand: { names: ['videos_understand'] },
  GetMcpToolDesc: { names: ['get_mcp_tool_desc'], text: 'tool_get_tool_desc', isHidden: true, hasDetails: false },
  ImageGenerate: { names: ['gen_image'], text: 'tool_generate_image' },
  ImageReverseSearch: { names: ['image_reverse_search'] },
  BatchImageSearch: { names: ['batch_image_search', 'images_search_and_download'] },
  DownloadFile: { names: ['download_file'], hasDetails: false },
  ExtractPdf: { names: ['extract_pdf'] },
  WaitForLastCommand: { names: ['wait_for_last_command'], hasDetails: false },
  ExtractPdfsKeyInfo: { names: ['extract_pdfs_key_info'] },
  ExtractPdfsFullContent: { names: ['extract_pdfs_full_content'] },
  GenImages: { names: ['gen_images'] },
  DownloadFiles: { names: ['download_files'], hasDetails: false },
  PPTGen: { names: ['ppt_gen'] },
  PPTExport: { names: ['ppt_export'] },
  GetSecrets: {
    names: ['get_secrets', 'get_secrets_from_human_user', 'ask_secrets_from_user', 'ask_for_secrets_from_user'],
    hasDetails: false,
  },
  SupabaseAuth: { names: ['wait_for_supabase_auth', 'ask_for_supabase_auth'], group: 'database', hasDetails: false },
  BackendDeploy: { names: ['deploy_edge_function', 'deploy_edge_function_without_jwt'] },
  CreateTable: { names: ['create_table'] },
  GetVoiceList: { names: ['get_voice_list'] },
  BatchTextToAudio: { names: ['batch_text_to_audio'] },
  GetLinkedUrls: { names: ['get_linked_urls'] },
  FileConvert: { names: ['convert', 'convert_file'] },
  GithubSearchRepo: { names: ['search_github_repositories'] },
  GetGithubFileContent: { names: ['get_github_file_contents'] },
  GetGithubRepoReadme: { names: ['get_github_repo_readme'] },
  HtmlGen: { names: ['html_gen'] },
  CreateMCPProject: { names: ['upload_and_register_mcp_project'], hasDetails: false },
  BatchTextToVideo: { names: ['batch_text_to_video'] },
  BatchImageToVideo: { names: ['batch_image_to_video'] },
  ListMcpTools: { names: ['list_mcp_tools'] },
  RunMcpTool: { names: ['run_mcp_tool'] },
  AptInstall: { names: ['apt_install'] },
  AptRemove: { names: ['apt_remove'] },
  AskAgent: { names: ['ask_agent'] },
  GetCodeExample: { names: ['get_code_example'], isHidden: true, hasDetails: IN_TEST_BUILDS },
  AskForSupabaseAuth: { group: 'database' },
  LintFiles: { names: ['lint_files'] },
  BatchDeployEdgeFunctions: { names: ['batch_deploy_edge_functions'] },
  BatchCreateTables: { names: ['batch_create_tables'] },
  CreateBucket: { names: ['create_bucket'] },
  GetSupabaseKeys: { names: ['get_supabase_keys'], group: 'database', hasDetails: IN_TEST_BUILDS },
  GetSupabaseServiceRoleKey: {
    names: ['get_supabase_service_role_key'],
    group: 'database',
    hasDetails: IN_TEST_BUILDS,
  },
  ListTables: { names: ['list_tables'] },
  ApplyMigration: { names: ['apply_migration'] },
  ExecuteSql: { names: ['execute_sql'] },
  GetLogs: { names: ['get_logs'] },
  GenerateTypescriptTypes: { names: ['generate_typescript_types'], hasDetails: false },
  ExtractCurrentPageContent: { names: ['extract_current_page_content'], hasDetails: false },
  CreateTestAccount: { names: ['create_test_account'], hasDetails: false },
  Navigate: { names: ['navigate'], hasDetails: false },
  BatchClickByIndexs: { names: ['batch_click_by_indexs'], hasDetails: false },
  BatchInputByIndexs: { names: ['batch_input_by_indexs'], hasDetails: false },
  ScrollByPage: { names: ['scroll_by_page'], hasDetails: false },
  ScrollElementByIndex: { names: ['scroll_element_by_index'], hasDetails: false },
  BatchDownloadByIndexs: { names: ['batch_download_by_indexs'], hasDetails: false },
  BatchUploadByIndexs: { names: ['batch_upload_by_indexs'], hasDetails: false },
  BatchGetElementInfoByIndexs: { names: ['batch_get_element_info_by_indexs'], hasDetails: false },
  GetAllTabs: { names: ['get_all_tabs'], hasDetails: false },
  SwitchToTab: { names: ['switch_to_tab'], hasDetails: false },
  AnalyzePageStateWithVision: { names: ['analyze_page_state_with_vision'], hasDetails: false },
  GetAllInteractiveElements: { names: ['get_all_interactive_elements'], hasDetails: false },
  GetPageConsoles: { names: ['get_page_consoles'], hasDetails: false },
  SendKeys: { names: ['send_keys'], hasDetails: false },
  InitStripeSubscribe: { names: ['init_stripe_subscribe'] },
  TestEdgeFunction: { names: ['test_edge_function'] },
  MessageToAgent: { names: ['message_to_agent'], isAgent: true },
  TodoWrite: { names: ['todo_write'], group: 'todo', hasDetails: true },
  TodoRead: { names: ['todo_read'], hasDetails: true },
  TodoUpdate: { names: ['todo_update'], group: 'todo', hasDetails: true },
  MultiStrReplace: { names: ['multi_str_replace'] },
  SourcesAdd: { names: ['sources_add'], hasDetails: false },
  SourcesList: { names: ['sources_list'], hasDetails: false },
  ImagesList: { names: ['images_list'], hasDetails: false },
  TakeScreenshot: { names: ['take_screenshot'] },
  EditImage: { names: ['edit_images'], text: 'tool_edit_images', hasDetails: true },
  WebDesigner: { names: ['web_designer'] },
  RenderMermaid: { names: ['render_mermaid'] },
  LoadToolkit: { names: ['load_toolkit'], hasDetails: false },
  CCBash: { text: 'tool_bash' },
  CCBashOutput: { names: ['bash_output'], text: null },
  CCKillShell: { names: ['kill_shell'], text: 'tool_kill_shell' },
  CCRead: { text: 'tool_read_file' },
  CCWrite: { text: 'tool_write_file' },
  CCEdit: { names: ['Edit'], text: 'tool_edit' },
  CCMultiEdit: { names: ['multi_edit', 'MultiEdit'], text: 'tool_edit' },
  CCGlob: { names: ['glob', 'Glob'], text: 'tool_glob' },
  CCGrep: { names: ['grep', 'Grep'], text: 'tool_grep' },
  PPTDesigner: { names: ['ppt_designer'] },
  PPTStyleGuide: { names: ['ppt_style_guide'] },
  WebStyleGuide: { names: ['web_style_guide'] },
  ImageSynthesize: { names: ['image_synthesize'], text: 'tool_gen_images' },
  BuildWebSite: {
    names: [
      'build_website_agent',
      'interactive_website_dev_agent',
      'fullstack_website_dev_agent',
      'html_page_dev_agent',
    ],
    text: 'tool_build_website',
    isAgent: true,
    hasDetails: false,
  },
  Coder: { names: ['coder_agent'], isAgent: true, hasDetails: false },
  DeepResearch: { names: ['deepresearch_agent'], kind: 'search', isAgent: true, hasDetails: false },
  Executor: { names: ['executor_agent'], isAgent: true, hasDetails: false },
  ExecuteTasks: { names: ['execute_tasks'], isAgent: true, hasDetails: false },
  PlanMaker: { names: ['plan_maker_agent'], isAgent: true, hasDetails: false },
  ReportWriter: { names: ['report_writer_agent'], isAgent: true, hasDetails: false },
  Researcher: { names: ['researcher_agent'], isAgent: true, hasDetails: false },
  BuildPPTAgent: { names: ['build_ppt_agent'], isAgent: true, hasDetails: false },
  BuildMCPAgent: { names: ['build_mcp_agent'], isAgent: true, hasDetails: false },
  ToolPlannerAgent: { names: ['tool_planner_agent'], isAgent: true, hasDetails: false },
  ToolDeveloperAgent: { names: ['tool_developer_agent'], isAgent: true, hasDetails: false },
  BrowserAgent: {
    names: ['browser_agent', 'interact_with_website'],
    kind: 'browser',
    isAgent: true,
    hasDetails: false,
  },
  BrowserTestAgent: { names: ['test_website'], isAgent: true, group: 'taskList', hasDetails: false },
  DeepResearchTasks: { names: ['deep_research_tasks'], isAgent: true, group: 'taskList', hasDetails: false },
  TasksExecutorAgent: { names: ['tasks_executor_agent'], isAgent: true, group: 'taskList', hasDetails: false },
  MessageToUser: { names: ['message_to_user'], hasDetails: false },
  WebExtraction: { names: ['web_extraction'] },
  ViewMemory: { names: ['view_memory'] },
  CreateMemory: { names: ['create_memory'] },
  DeleteMemory: { names: ['delete_memory'], hasDetails: false },
  InsertMemory: { names: ['insert_memory'] },
  RenameMemory: { names: ['rename_memory'] },
  StrReplaceMemory: {},
  HtmlPptAgent: { names: ['html_ppt_agent'], isAgent: true },
  ProcessImages: { names: ['process_images'] },
  DeepThinking: { names: ['deep_thinking'], hasDetails: false },
  ToolAskForRefreshSupabaseToken: {
    names: ['ask_for_refresh_supabase_auth_token'],
    text: 'tool_ask_for_refresh_supabase_auth_token',
    group: 'database',
  },
  DontDisplayToolCall: { text: null, group: 'nameBased', isHidden: true },
  DisplayOnlyToolCall: { text: null, group: 'nameBased', hasDetails: false },
  NameBasedToolType: { text: null, group: 'nameBased' },
  PPTGenBatch: { names: ['ppt_gen_batch'], hasDetails: true },
};

const toSnakeCase = (name: string) =>
  name
    .replace(/([a-z\d])([A-Z])/g, '$1_$2')
    .replace(/([A-Z])([A-Z][a-z])/g, '$1_$2')
    .toLowerCase();

const entries = Object.entries(TOOLS).map(([typeName, tool]) => {
  const type = ToolType[typeName as keyof typeof ToolType];
  return { ...tool, type, text: tool.text === undefined ? `tool_${toSnakeCase(typeName)}` : tool.text };
});
const byType: ReadonlyMap<number | undefined, (typeof entries)[number]> = new Map(
  entries.map((tool) => [tool.type, tool]),
);
const typesByName: ReadonlyMap<string, ToolType> = new Map(
  entries.flatMap(({ names = [], type }) => names.map((name) => [name, type])),
);

/** Nothing for a type that this build does not know. */
export const findTool = (type: number | undefined) => byType.get(type);

export const toolTypeFromName = (name: string): ToolType | undefined => typesByName.get(name);
