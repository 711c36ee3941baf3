import type { ComponentType } from 'react';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { LazyLibrary } from '#pages/content/lazy-library.ts';
import type { ToolCallViewProps } from './tool-call-view.ts';

// Which view shows which step. A view is fetched with the first step that needs it; a step without one shows its
// request and its response.

export type StepView = ComponentType<ToolCallViewProps>;

const views: LazyLibrary<StepView>[] = [];

function view<Name extends string>(load: () => Promise<Record<Name, StepView>>, name: Name): LazyLibrary<StepView> {
  const library = new LazyLibrary(async () => (await load())[name]);
  views.push(library);
  return library;
}

/** Fetches all views: whoever watches the agent soon sees each kind of step, and some are over in a moment. */
export function loadStepViews(): void {
  for (const library of views) void library.load();
}

const terminal = () => import('./views/terminal.tsx');
const fileEdits = () => import('./views/file-edits.tsx');
const fileTexts = () => import('./views/file-texts.tsx');
const foundFiles = () => import('./views/found-files.tsx');
const browserSteps = () => import('./views/browser-steps.tsx');
const browserFiles = () => import('./views/browser-files.tsx');
const searchResults = () => import('./views/search-results.tsx');
const pdfTexts = () => import('./views/pdf-texts.tsx');
const generatedMedia = () => import('./views/generated-media.tsx');
const slidesAndDesign = () => import('./views/slides-and-design.tsx');
const deployAndDatabase = () => import('./views/deploy-and-database.tsx');
const agentTasks = () => import('./views/agent-tasks.tsx');

const ResultText = view(() => import('./ResultTextView.tsx'), 'ResultTextView');
const Terminal = view(terminal, 'TerminalToolView');
const AptInstall = view(terminal, 'AptInstallView');
const AptRemove = view(terminal, 'AptRemoveView');
const ProcessName = view(terminal, 'ProcessNameView');
const StrReplaceEditor = view(fileEdits, 'StrReplaceEditorView');
const MultiEdit = view(fileEdits, 'MultiEditView');
const StrReplaceDiff = view(fileEdits, 'StrReplaceDiffView');
const FileRead = view(fileTexts, 'FileReadView');
const FileWrite = view(fileTexts, 'FileWriteView');
const FileCreate = view(fileTexts, 'FileCreateView');
const FileAppend = view(fileTexts, 'FileAppendView');
const FoundFiles = view(foundFiles, 'FoundFilesView');
const BrowserPageFrame = view(browserSteps, 'BrowserPageFrameView');
const WebsiteExtraction = view(searchResults, 'WebsiteExtractionView');
const WebSearchResults = view(searchResults, 'WebSearchResultsView');
const ImageSearchResults = view(searchResults, 'ImageSearchResultsView');
const PdfText = view(pdfTexts, 'PdfTextView');
const PdfExtraction = view(pdfTexts, 'PdfExtractionView');
const GeneratedImages = view(generatedMedia, 'GeneratedImagesView');
const ImageEdit = view(generatedMedia, 'ImageEditView');
const VideoBatch = view(generatedMedia, 'VideoBatchView');
const StyleGuide = view(slidesAndDesign, 'StyleGuideView');
const ProjectInit = view(deployAndDatabase, 'ProjectInitView');
const DeployPreview = view(deployAndDatabase, 'DeployPreviewView');
const CreateTables = view(deployAndDatabase, 'CreateTablesView');
const TodoList = view(agentTasks, 'TodoListView');

/** By the tool's own name: local tools, and those that the service calls by name. They never type their text out. */
const VIEWS_BY_NAME: ReadonlyMap<string, LazyLibrary<StepView>> = new Map([
  ['Bash', Terminal],
  ['bash', Terminal],
  ['bash_output', Terminal],
  ['kill_shell', ProcessName],
  ['apt_install', AptInstall],
  ['apt_remove', AptRemove],
  ['Read', FileRead],
  ['Write', FileWrite],
  ['Edit', StrReplaceEditor],
  ['MultiEdit', MultiEdit],
  ['Glob', FoundFiles],
  ['Grep', FoundFiles],
  ['convert', ResultText],
  ['convert_docx_to_md', ResultText],
  ['render_mermaid', ResultText],
  ['extract_content_from_websites', WebsiteExtraction],
  ['batch_web_search', WebSearchResults],
  ['image_reverse_search', ImageSearchResults],
  ['images_search_and_download', ImageSearchResults],
  ['extract_pdfs_key_info', PdfExtraction],
  ['extract_pdfs_full_content', PdfExtraction],
  ['look_picture', ResultText],
  ['audios_understand', ResultText],
  ['listen_audio', ResultText],
  ['videos_understand', ResultText],
  ['images_understand', ResultText],
  ['gen_images', GeneratedImages],
  ['image_synthesize', GeneratedImages],
  ['edit_images', ImageEdit],
  ['lightning_ui_design', view(slidesAndDesign, 'DesignSpecView')],
  ['init_react_project', ProjectInit],
  ['deploy_tool', DeployPreview],
  ['TodoWrite', TodoList],
  ['create_cron_job', view(agentTasks, 'CronJobView')],
  ['browser_navigate', BrowserPageFrame],
  ['browser_reload', BrowserPageFrame],
  ['browser_get_dom', view(browserFiles, 'DomSnapshotView')],
  ['browser_html_to_markdown', view(browserFiles, 'PageMarkdownView')],
  ['browser_screenshot', view(browserFiles, 'ScreenshotFileView')],
  ['browser_go_back', ResultText],
  ['browser_go_forward', ResultText],
  ['browser_click', ResultText],
  ['browser_scroll', ResultText],
  ['browser_type', ResultText],
  ['browser_press_key', ResultText],
  ['browser_hover', ResultText],
  ['browser_wait_for', ResultText],
]);

const VIEWS_BY_TYPE: Readonly<Partial<Record<ToolType, LazyLibrary<StepView>>>> = {
  [ToolType.Bash]: Terminal,
  [ToolType.CCBash]: Terminal,
  [ToolType.CCBashOutput]: Terminal,
  [ToolType.GetProcessOutput]: Terminal,
  [ToolType.StartProcess]: Terminal,
  [ToolType.StopProcess]: ProcessName,
  [ToolType.CCKillShell]: ProcessName,
  [ToolType.AptInstall]: AptInstall,
  [ToolType.AptRemove]: AptRemove,
  [ToolType.ExecuteSql]: view(terminal, 'SqlExecuteView'),

  [ToolType.StrReplace]: StrReplaceEditor,
  [ToolType.StrReplaceEditor]: StrReplaceEditor,
  [ToolType.CCEdit]: StrReplaceEditor,
  [ToolType.MultiStrReplace]: MultiEdit,
  [ToolType.CCMultiEdit]: MultiEdit,
  [ToolType.FileStrReplace]: StrReplaceDiff,
  [ToolType.StrReplaceMemory]: StrReplaceDiff,
  [ToolType.InsertMemory]: view(fileEdits, 'MemoryInsertView'),
  [ToolType.RenameMemory]: view(fileEdits, 'MemoryRenameView'),

  [ToolType.ReadFile]: FileRead,
  [ToolType.CCRead]: FileRead,
  [ToolType.View]: FileRead,
  [ToolType.ReadMultipleFiles]: view(fileTexts, 'MultiFileReadView'),
  [ToolType.WriteFile]: FileWrite,
  [ToolType.CCWrite]: FileWrite,
  [ToolType.WriteMultipleFiles]: view(fileTexts, 'MultiFileWriteView'),
  [ToolType.Create]: FileCreate,
  [ToolType.CreateMemory]: FileCreate,
  [ToolType.ViewMemory]: FileCreate,
  [ToolType.AppendFile]: FileAppend,
  [ToolType.Append]: FileAppend,
  [ToolType.ListWorkspace]: view(foundFiles, 'WorkspaceListView'),
  [ToolType.CCGlob]: FoundFiles,
  [ToolType.CCGrep]: FoundFiles,
  [ToolType.FileConvert]: ResultText,
  [ToolType.RenderMermaid]: ResultText,

  [ToolType.BrowserUse]: view(browserSteps, 'BrowserUseView'),
  [ToolType.BrowserAgent]: view(browserSteps, 'BrowserAgentView'),
  [ToolType.TakeScreenshot]: view(browserSteps, 'ScreenshotGalleryView'),

  [ToolType.BatchSearchGoogle]: WebSearchResults,
  [ToolType.BatchImageSearch]: ImageSearchResults,
  [ToolType.ExtractContentFromWebsites]: WebsiteExtraction,
  [ToolType.WebExtraction]: WebsiteExtraction,
  [ToolType.ExtractContent]: PdfText,
  [ToolType.ExtractPdf]: PdfText,
  [ToolType.ExtractPdfsKeyInfo]: PdfExtraction,
  [ToolType.ExtractPdfsFullContent]: PdfExtraction,
  [ToolType.ReadAudios]: ResultText,
  [ToolType.UnderstandAudios]: ResultText,
  [ToolType.ReadImages]: ResultText,
  [ToolType.UnderstandImages]: ResultText,
  [ToolType.VideosRead]: ResultText,
  [ToolType.VideosUnderstand]: ResultText,

  [ToolType.GenImages]: GeneratedImages,
  [ToolType.ImageGenerate]: view(generatedMedia, 'ImageGenerateView'),
  [ToolType.EditImage]: ImageEdit,
  [ToolType.ProcessImages]: view(() => import('./views/ImageProcessView.tsx'), 'ImageProcessView'),
  [ToolType.BatchTextToVideo]: VideoBatch,
  [ToolType.BatchImageToVideo]: VideoBatch,

  [ToolType.PPTGen]: view(slidesAndDesign, 'PptPromptView'),
  [ToolType.PPTExport]: view(slidesAndDesign, 'PptExportView'),
  [ToolType.PPTGenBatch]: view(slidesAndDesign, 'PptBatchView'),
  [ToolType.PPTStyleGuide]: StyleGuide,
  [ToolType.WebStyleGuide]: StyleGuide,
  [ToolType.BuildWebSite]: view(slidesAndDesign, 'TaskPromptView'),

  [ToolType.Deploy]: DeployPreview,
  [ToolType.InitReactProject]: ProjectInit,
  [ToolType.BackendDeploy]: view(deployAndDatabase, 'EdgeFunctionView'),
  [ToolType.BatchDeployEdgeFunctions]: view(deployAndDatabase, 'EdgeFunctionsDeployView'),
  [ToolType.BatchCreateTables]: CreateTables,
  [ToolType.CreateTable]: CreateTables,
  [ToolType.CreateBucket]: view(deployAndDatabase, 'CreateBucketView'),
  [ToolType.ApplyMigration]: view(deployAndDatabase, 'MigrationView'),
  [ToolType.GetLogs]: view(deployAndDatabase, 'LogsView'),

  [ToolType.PlanMaker]: view(agentTasks, 'PlanView'),
  [ToolType.Researcher]: view(agentTasks, 'ResearcherPromptView'),
  [ToolType.Executor]: view(agentTasks, 'TaskStepView'),
  [ToolType.ReportWriter]: view(agentTasks, 'ReportWriterView'),
  [ToolType.Reflect]: view(agentTasks, 'ReflectView'),
  [ToolType.Think]: view(agentTasks, 'ThoughtView'),
  [ToolType.MessageToAgent]: view(agentTasks, 'AgentMessageView'),
  [ToolType.TodoRead]: TodoList,
  [ToolType.TodoWrite]: TodoList,
  [ToolType.TodoUpdate]: TodoList,
};

/** The view of a call. Sub-agents and the tools of a connector have none of their own, whatever they are called. */
export function findStepView({ type, toolName, isNameBased, isCustom, isSubAgent }: ToolCallViewData) {
  if (isCustom || isSubAgent) return undefined;
  const byType = type && !isNameBased ? VIEWS_BY_TYPE[type] : undefined;
  return byType ?? VIEWS_BY_NAME.get(toolName);
}

/** These type their text out while they follow the running step. */
export const TYPED_OUT: ReadonlySet<ToolType> = new Set([
  ToolType.Bash,
  ToolType.CCBash,
  ToolType.CCBashOutput,
  ToolType.GetProcessOutput,
  ToolType.StartProcess,
  ToolType.ExecuteSql,
  ToolType.BrowserUse,
  ToolType.BrowserAgent,
  ToolType.BatchDeployEdgeFunctions,
  ToolType.BatchCreateTables,
  ToolType.CreateTable,
  ToolType.CreateBucket,
]);
