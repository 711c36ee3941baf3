import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { textOf } from '#pages/base/read-fields.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { toolKindIcons } from '#pages/icons/tool-kind-icons.tsx';
import styles from './StudioThumbnail.module.css';

/** As much as can be told apart at this size. */
const SHOWN_TEXT = 400;

/** A step at the size of a stamp: its picture or its text. Pages, films and all else are told by the icon of the tool. */
export function StepPreview({ data }: { readonly data: ToolCallViewData }) {
  const picture = findPicture(data.result);
  if (picture) return <img src={picture} alt="" className={styles.picture} />;
  const text = textOf(data.args, 'content', 'file_text', 'command', 'new_string') || data.resultText;
  if (text) return <span className={styles.text}>{text.slice(0, SHOWN_TEXT)}</span>;
  return toolKindIcons[data.kind];
}

/** Each tool has its own name for what it brings, and some bring it as JSON within JSON. */
function findPicture(value: unknown): string | undefined {
  const { isObject, data } = parseJsonOrObject(value ?? '');
  if (!isObject) {
    const address = typeof value === 'string' ? webAddress(value) : undefined;
    return address && getFileType(address) === FileType.IMAGE ? address : undefined;
  }
  for (const part of Object.values(data as object)) {
    const found = findPicture(part);
    if (found) return found;
  }
  return undefined;
}
