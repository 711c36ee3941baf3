interface AgentJson {
  readonly isObject: boolean;
  /** The object that was sent, or the value as it came. */
  readonly data: unknown;
  readonly original: unknown;
}

const isObject = (value: unknown) => typeof value === 'object' && value !== null;

/** Reads an argument that the agent sends either as an object or as the JSON text of one. */
export function fmtAgentJSONResult(value: unknown): AgentJson {
  let data = value;
  try {
    if (typeof value === 'string') data = JSON.parse(value);
  } catch {
    // Plain text is a value as well.
  }
  return isObject(data) ? { isObject: true, data, original: value } : { isObject: false, data: value, original: value };
}
