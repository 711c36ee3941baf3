import { Picture } from './Picture.tsx';

/** The pointer of the agent in a browser page. */
export const AgentCursorPicture = () => (
  <Picture box={94}>
    <defs>
      <radialGradient id="agent_cursor_shadow">
        <stop stopColor="#0A0A0A" stopOpacity={0.08} />
        <stop offset={1} stopColor="#0A0A0A" stopOpacity={0} />
      </radialGradient>
    </defs>
    <circle cx={47} cy={47} r={47} fill="url(#agent_cursor_shadow)" />
    <path
      d="M56.7 36.6c.7-.2 1.3.4 1.1 1.1l-5.9 18.7c-.3.9-1.5.9-1.9.1l-3.6-7.6a1 1 0 0 0-.5-.5L38.3 44.8c-.8-.4-.8-1.6.1-1.9z"
      fill="#0D0D0D"
      stroke="#FFFFFF"
      strokeWidth={1.5}
    />
  </Picture>
);

export const EmptyListPicture = () => (
  <Picture box={90}>
    <path
      d="M18 70V22a6 6 0 0 1 6-6h42a6 6 0 0 1 6 6v48q-4.5 5-9 0t-9 0-9 0-9 0-9 0-9 0z"
      stroke="#D7D7D7"
      strokeWidth={4}
      strokeLinejoin="round"
    />
    <path d="M30 33h30" stroke="#D7D7D7" strokeWidth={5} strokeLinecap="round" />
    <path d="M30 47h17" stroke="#3DAEFF" strokeWidth={5} strokeLinecap="round" />
  </Picture>
);
