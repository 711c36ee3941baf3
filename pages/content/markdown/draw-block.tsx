import type { ReactNode } from 'react';
import { drawMarkdown } from './draw-markdown.tsx';
import { drawLongList, drawLongTable } from './long-blocks.tsx';
import { MarkdownText, type BlockToDraw } from './MarkdownText.tsx';
import { CodeElement } from '../code/CodeElement.tsx';
import { HtmlPage } from '../code/HtmlPage.tsx';
import { MathFormula } from '../MathFormula.tsx';
import { ReasoningBlock } from '../ReasoningBlock.tsx';

const THINK = /^\s*(<think\b[^>]*>)([^]*?)(?:(<\/think>)([^]*))?$/i;
const FENCE = /^ {0,3}(`{3,}(?=[^`\n]*\n)|~{3,})[ \t]*([^\s`]*)[^\n]*\n([^]*)$/;

/** Draws one block of a text. Blocks that can grow long while they arrive take a shorter way than the parser's. */
export function drawBlock(block: BlockToDraw): ReactNode {
  const { text, isGrowing } = block;
  if (!text.trim()) return null;
  const [, tag = '', reasoning = '', end = '', rest = ''] = THINK.exec(text) ?? [];
  if (tag) {
    const isThinking = isGrowing && !rest.trim() && !(end && /duration="[1-9]/.test(tag));
    return (
      <>
        <ReasoningBlock original={tag + reasoning + (isThinking ? '' : end)}>
          {reasoning.trim() && <ReasoningText isGrowing={isThinking}>{reasoning.trim()}</ReasoningText>}
        </ReasoningBlock>
        {rest.trim() && drawBlock({ ...block, text: rest.trimStart() })}
      </>
    );
  }
  return drawFence(block) ?? drawFormula(block) ?? drawLongTable(block) ?? drawLongList(block) ?? drawMarkdown(block);
}

function ReasoningText({ children, isGrowing }: { readonly children: string; readonly isGrowing: boolean }) {
  return (
    <MarkdownText draw={drawEscapedBlock} isGrowing={isGrowing}>
      {children}
    </MarkdownText>
  );
}

function drawEscapedBlock(block: BlockToDraw): ReactNode {
  return drawBlock({ ...block, index: undefined, isEscaped: true });
}

function drawFence({ text, index, isGrowing, isEscaped }: BlockToDraw): ReactNode {
  // Nothing to see before the first line, but no other drawing either.
  if (isGrowing && /^ {0,3}(?:`{3,}[^`\n]*|~{3,}[^\n]*)$/.test(text)) return '';
  const [, fence = '', language = '', body = ''] = FENCE.exec(text) ?? [];
  if (!fence) return undefined;
  const end = new RegExp(`(?:^|\\n) {0,3}${fence.charAt(0)}{${fence.length},}[ \\t]*\\s*$`).exec(body);
  // The half of an end that has arrived is no code.
  const open = isGrowing ? body.replace(/(^|\n) {0,3}[`~]{1,2}$/, '') : body.replace(/\n$/, '');
  const written = end ? body.slice(0, end.index) : open;
  const code = isEscaped ? written.replaceAll('&lt;', '<').replaceAll('&gt;', '>') : written;
  if (/^html$/i.test(language) && index !== undefined) return <HtmlPage index={index}>{code}</HtmlPage>;
  return <CodeElement className={language && `language-${language}`}>{code}</CodeElement>;
}

function drawFormula(block: BlockToDraw): ReactNode {
  const { text, isGrowing } = block;
  const [before = '', formula = '', after, ...more] = text.split('$$');
  if (before.trim() || text === before || after?.trim() || more.length > 0) return undefined;
  // Without its end it is no formula, unless the end may still come.
  if (after === undefined && !isGrowing) return drawMarkdown({ ...block, text: text.replace('$$', '\\$\\$') });
  return (
    <MathFormula isDisplay isGrowing={isGrowing}>
      {after === undefined ? formula.replace(/\$$/, '') : formula}
    </MathFormula>
  );
}
