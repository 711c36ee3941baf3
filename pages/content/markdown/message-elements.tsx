import type { Element, ElementContent } from 'hast';
import clsx from 'clsx';
import type { ComponentType, ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { CitationChip } from '../citations/CitationChip.tsx';
import { CodeElement } from '../code/CodeElement.tsx';
import { DeliverAssets } from '../deliverables/DeliverAssets.tsx';
import { FilePathLink } from '../links/FilePathLink.tsx';
import { MathFormula } from '../MathFormula.tsx';
import { useMessageAround } from './message-context.ts';
import { MessageImage } from '../pictures/MessageImage.tsx';
import { MessageLink } from '../links/MessageLink.tsx';
import { ReasoningBlock } from '../reasoning/ReasoningBlock.tsx';
import { displayWidget, formWidget } from '../widgets/lazy-widget.tsx';

interface ElementProps {
  readonly node?: Element;
  readonly className?: string;
  readonly children?: ReactNode;
}

/**
 * The components behind the elements of a message. An element that is not named here is drawn as itself, so an app tag
 * without a component shows its text.
 */
export const messageElements: Readonly<Record<string, ComponentType<never>>> = {
  pre: ({ node, children, ...props }: ElementProps) => {
    const code = node?.children.length === 1 ? node.children[0] : undefined;
    if (code?.type !== 'element' || code.tagName !== 'code') return <pre {...props}>{children}</pre>;
    const className = clsx(code.properties.className as readonly string[] | undefined);
    if (className.includes('language-math')) return children;
    return (
      <CodeElement isFence className={className}>
        {textOf(code)}
      </CodeElement>
    );
  },
  code: ({ node, className, children }: ElementProps) =>
    className?.includes('language-math') ? (
      <Formula isDisplay={className.includes('math-display')}>{textOf(node)}</Formula>
    ) : (
      <CodeElement className={className}>{typeof children === 'string' ? textOf(node) : children}</CodeElement>
    ),
  p: ({ node, ...props }: ElementProps) =>
    // Pictures and widgets bring boxes along, which a paragraph may not hold.
    node && holds(node, /^(?:img$|genui-)/) ? (
      <div {...props} className={clsx(props.className, 'paragraph')} />
    ) : (
      <p {...props} />
    ),
  table: ({ node: _node, ...props }: ElementProps) => (
    <span className="table-out-box">
      <table {...props} />
    </span>
  ),
  a: ({ href, children }: ElementProps & { readonly href?: string }) => (
    <MessageLink href={href}>{children}</MessageLink>
  ),
  img: ({ src, alt }: { readonly src?: string; readonly alt?: string }) => <MessageImage src={src} alt={alt} />,
  input: ({ checked = false }: { readonly checked?: boolean }) => (
    <input type="checkbox" checked={checked} disabled aria-label={t(checked ? 'checklist_done' : 'checklist_open')} />
  ),
  think: ({ node, duration, children }: ElementProps & { readonly duration?: string }) => (
    <ReasoningBlock original={`<think${duration ? ` duration="${duration}"` : ''}>${textOf(node)}</think>`}>
      {children}
    </ReasoningBlock>
  ),
  filepath: ({ children }: ElementProps) => <FilePathLink>{children}</FilePathLink>,
  'deliver-assets': ({ node }: ElementProps) => <DeliverAssets text={textOf(node)} />,
  'genui-wait-user-login': UserStepElement,
  citation: ({ node }: ElementProps) => <CitationChip numbers={textOf(node)} />,
  'genui-box': displayWidget('GenuiBox'),
  'genui-title': displayWidget('GenuiTitle'),
  'genui-text': displayWidget('GenuiText'),
  'genui-image': displayWidget('GenuiImage'),
  'genui-row': displayWidget('GenuiRow'),
  'genui-col': displayWidget('GenuiCol'),
  'genui-tag': displayWidget('GenuiTag'),
  'genui-card': displayWidget('GenuiCard'),
  'genui-li-item': displayWidget('GenuiListItem'),
  'genui-stepcard': displayWidget('GenuiStepCard'),
  'genui-step-collapse': displayWidget('GenuiStepCollapse'),
  'genui-step-collapse-item': ({ children }: ElementProps) => children,
  'genui-tabs': displayWidget('GenuiTabs'),
  'genui-tabs-item': ({ children }: ElementProps) => children,
  'genui-design-select': displayWidget('GenuiDesignSelect'),
  'genui-form-wizard': formWidget('GenuiFormWizard'),
  'genui-form-page': formWidget('GenuiFormPage'),
  'genui-radio-group': formWidget('GenuiRadioGroup'),
  'genui-radio': formWidget('GenuiRadio'),
  'genui-checkbox-group': formWidget('GenuiCheckboxGroup'),
  'genui-checkbox': formWidget('GenuiCheckbox'),
  'genui-input': formWidget('GenuiInput'),
  'genui-textarea': formWidget('GenuiTextarea'),
};

function Formula(formula: { readonly isDisplay: boolean; readonly children: string }) {
  const { isFinished } = useMessageAround();
  return <MathFormula {...formula} isGrowing={!isFinished} />;
}

function UserStepElement({ children }: ElementProps) {
  const { UserStep } = useChatSurroundings();
  const { msgId } = useMessageAround();
  return UserStep ? <UserStep msgId={msgId}>{children}</UserStep> : children;
}

function textOf(node?: Element | ElementContent): string {
  if (!node) return '';
  if (node.type === 'text') return node.value;
  return 'children' in node ? node.children.map(textOf).join('') : '';
}

function holds(node: Element, tagName: RegExp): boolean {
  return node.children.some(
    (child) => child.type === 'element' && (tagName.test(child.tagName) || holds(child, tagName)),
  );
}
