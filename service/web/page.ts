const STYLE = `
  :root { color-scheme: light dark; --text: light-dark(#1c1c1e, #f2f2f4); --quiet: light-dark(#6b6b70, #a1a1a8);
    --page: light-dark(#f4f4f6, #161618); --card: light-dark(#ffffff, #222225); --line: light-dark(#e3e3e8, #38383d); }
  * { box-sizing: border-box; }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: var(--page); color: var(--text);
    font: 16px/1.6 system-ui, "Noto Sans SC", sans-serif; padding: 32px 16px; }
  main { width: min(100%, 400px); background: var(--card); border: 1px solid var(--line); border-radius: 20px; padding: 40px 32px; }
  main.wide { width: min(100%, 720px); }
  h1 { font-size: 24px; line-height: 1.3; margin: 0 0 8px; }
  h2 { font-size: 18px; margin: 28px 0 4px; }
  p { margin: 0 0 16px; }
  table { border-collapse: collapse; width: 100%; margin: 0 0 16px; }
  th, td { text-align: left; border-bottom: 1px solid var(--line); padding: 8px 12px 8px 0; }
  main > :last-child { margin-bottom: 0; }
  a { color: inherit; }
  .quiet { color: var(--quiet); }
  .account { display: flex; gap: 12px; align-items: center; margin: 24px 0; line-height: 1.35; }
  .account img { border-radius: 50%; }
  .account small { color: var(--quiet); }
  button, .button { display: block; width: 100%; font: inherit; font-weight: 600; text-align: center; text-decoration: none;
    border: 0; border-radius: 12px; padding: 11px 16px; cursor: pointer; color: var(--card); background: var(--text); }
  button:hover, .button:hover { opacity: .88; }
  :focus-visible { outline: 3px solid #4c8dff; outline-offset: 2px; }
  .choices { margin-top: 20px; text-align: center; }
  button.plain { color: var(--quiet); background: none; font-weight: 400; margin-top: 8px; }
`;

export const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** A web page of the service's site. `content` is markup. */
export function page(title: string, content: string, { wide = false, status = 200 } = {}): Response {
  const markup = `<!doctype html>
<html lang="en">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title><link rel="icon" href="/assets/logo/favicon_v2.png"><style>${STYLE}</style></head>
<body><main${wide ? ' class="wide"' : ''}>${content}</main></body>
</html>`;
  return new Response(markup, { status, headers: { 'content-type': 'text/html; charset=utf-8' } });
}
