import type { MouseEvent, ReactNode } from 'react';
import { openUrl } from '#pages/core/open-url.ts';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { linkedFile } from './local-path.ts';
import { showHeading } from './show-heading.ts';
import { splitSwallowedText } from './split-swallowed-text.ts';
import { useOpenPath } from './use-open-path.ts';

interface MessageLinkProps {
  readonly href?: string;
  readonly children?: ReactNode;
}

/** A link in a message. Addresses end at white space, so one may have swallowed the Chinese text behind it. */
export function MessageLink({ href, children }: MessageLinkProps) {
  const first: unknown = Array.isArray(children) ? children[0] : children;
  const parts = typeof first === 'string' ? splitSwallowedText(first) : [];
  if (parts.length === 0) return <Anchor href={href}>{children}</Anchor>;
  return parts.map(({ text, address }, index) =>
    address ? (
      <Anchor key={index} href={address}>
        {text}
      </Anchor>
    ) : (
      <span key={index}>{text}</span>
    ),
  );
}

function Anchor({ href, children }: MessageLinkProps) {
  const { folder, livesWithService } = useChatSurroundings();
  const openPath = useOpenPath();
  const open = (event: MouseEvent) => {
    event.preventDefault();
    // The right button opens a menu.
    if (event.button === 2) return;
    if (!href || (href.startsWith('#') && showHeading(event.currentTarget, href.slice(1)))) return;
    // The agent also links the files that it made.
    const path = linkedFile(href, folder, livesWithService);
    if (path) openPath(path);
    else openUrl(href);
  };
  return (
    // The shell opens links, never the page: neither a click nor the wheel button may follow one.
    <a href={href} rel="noreferrer" referrerPolicy="no-referrer" download="" onClick={open} onAuxClick={open}>
      {children}
    </a>
  );
}
