import { z } from 'zod';
import type { Cloud } from './cloud.ts';
import { type Operations, post } from './operation.ts';

/** Reports of what ran on the user's machine. Late ones are taken too: the client did its part. */
export function localToolOperations({ reports }: Cloud): Operations {
  const transfer = post(
    { chat_id: z.int(), event_id: z.string().min(1), files: z.array(z.looseObject({ success: z.int().nullish() })) },
    (body) => void reports.give(body.event_id, body.files),
  );
  return {
    'chat/report_tool_result': post(
      {
        chat_id: z.string().regex(/^\d+$/),
        tool_call_id: z.string().min(1),
        tool_result: z.object({ message: z.string(), is_error: z.boolean(), non_fatal_error: z.boolean() }),
        extend_waiting: z.literal(true).optional(),
      },
      (body) => {
        if (body.extend_waiting) reports.extend(body.tool_call_id);
        else reports.give(body.tool_call_id, body.tool_result);
      },
    ),
    'chat/desktop/report_file_upload': transfer,
    'chat/desktop/report_file_download': transfer,
  };
}
