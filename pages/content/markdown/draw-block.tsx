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
const FORMULA = /^\s*\$\$([^]*?)(?:\$\$\s*)?$/;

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

function drawFormula({ text, isGrowing }: BlockToDraw): ReactNode {
  const body = text.split('$$').length <= 3 ? FORMULA.exec(text)?.[1] : undefined;
  return body === undefined ? undefined : (
    <MathFormula isDisplay isGrowing={isGrowing}>
      {body.replace(/\$$/, '')}
    </MathFormula>
  );
}
