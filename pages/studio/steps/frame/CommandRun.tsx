import { useState } from 'react';
import styles from './Terminal.module.css';
import { Terminal, TerminalText } from './Terminal.tsx';

interface CommandRunProps {
  readonly command?: string;
  readonly output: string;
  readonly errors?: string;
  readonly isTypedOut: boolean;
}

/** A command and what it wrote, which is seen once the command has been typed. */
export function CommandRun({ command, output, errors = '', isTypedOut }: CommandRunProps) {
  const [isTyped, setIsTyped] = useState(false);
  const isOutputSeen = !isTypedOut || !command || isTyped;
  return (
    <Terminal isTypedOut={isTypedOut}>
      {command !== undefined && (
        <div>
          <span className={styles.prompt}>$</span>
          <TerminalText look="command" isTypedOut={isTypedOut} onComplete={() => setIsTyped(true)}>
            {command}
          </TerminalText>
        </div>
      )}
      {isOutputSeen && hasText(output) && (
        <div className={styles.section}>
          <TerminalText isTypedOut={isTypedOut}>{output}</TerminalText>
        </div>
      )}
      {isOutputSeen && hasText(errors) && (
        <div className={styles.section}>
          <TerminalText look="error" isTypedOut={isTypedOut} speed={10}>
            {errors}
          </TerminalText>
        </div>
      )}
    </Terminal>
  );
}

/** Tools that wrote nothing may say so in this way. */
const hasText = (text: string) => text !== '' && text !== 'null';
