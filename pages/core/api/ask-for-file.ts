import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { recordIn } from '#pages/base/parse-json-or-object.ts';
import { accepted } from './agent-operation.ts';
import { apiClient } from './client.ts';
import type { RequestOptions } from './send-request.ts';

/** In bytes. No refusal is longer, and whatever is shorter is read in no time. */
const LONGEST_REFUSAL = 4096;

/**
 * Asks for the content of a file. A refusal has the form of every other answer, and must not be taken for the content: an
 * editor would save it into the file.
 */
export async function askForFile(path: string, request: object, options?: RequestOptions) {
  const { data: content, headers } = await apiClient.post<ArrayBuffer>(path, request, {
    ...options,
    responseType: 'arraybuffer',
  });
  const contentType = headers['content-type'] ?? '';
  if (contentType.includes('json') && content.byteLength <= LONGEST_REFUSAL) {
    const answer = recordIn(new TextDecoder().decode(content)) as ApiEnvelope;
    if (answer.base_resp?.status_code) accepted(answer);
  }
  return { content, contentType };
}
