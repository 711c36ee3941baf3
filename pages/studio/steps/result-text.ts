import { textOf } from '#pages/base/read-fields.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';

/** What came back, as text; empty while there is nothing. An error is left out, as the panel shows it above every view. */
export function resultTextOf({ result, resultText }: ToolCallViewData): string {
  if (resultText !== undefined) return resultText;
  const { error: _error, success: _success, ...rest } = result;
  const shown = textOf(result, 'error') ? rest : result;
  return Array.isArray(shown) || Object.keys(shown).length > 0 ? JSON.stringify(shown, null, 2) : '';
}
