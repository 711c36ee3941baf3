import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';
import type { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { resolveToolCallName } from '#pages/base/tool-calls/describe-tool-call.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { t } from '#pages/base/translate.ts';

export interface StudioTabRow {
  readonly tab: StudioTab;
  readonly label: (state: AppState) => string;
  readonly isClosable?: true;
}

/** The tabs of the panel in their order. Which of them a chat has stands in the store, what they show in `app/`. */
export const STUDIO_TABS: readonly StudioTabRow[] = [
  { tab: 'default', label: () => t('current_process') },
  { tab: 'workspace', label: () => t('workspace_tag_tab') },
  { tab: 'files', label: () => t('workspace_file_tab') },
  { tab: 'browserView', label: () => t('browser_view_tab') },
  { tab: 'selected', label: nameOfSelected, isClosable: true },
  { tab: 'file', label: () => t('file_preview_tag_tab'), isClosable: true },
  { tab: 'previewFile', label: () => t('preview_file'), isClosable: true },
  { tab: 'htmlViewer', label: () => 'HTML', isClosable: true },
  { tab: 'searcSourceList', label: ({ studio }) => countSources(studio.searcSourceList.length), isClosable: true },
];

function nameOfSelected({ history }: AppState): string {
  const message = history.selectedChatMessage;
  const call = readToolCall(message?.tool_call);
  if (!call || (message && FILE_MESSAGE_TYPES.includes(message.msg_type))) return t('file_tag_tab');
  return resolveToolCallName(call);
}

export const countSources = (count: number): string => `${count} ${t(count > 1 ? 'search_sources' : 'search_source')}`;
