import { onDemand } from '../../ui/onDemand.tsx'
import { CopyButton } from '../CopyButton.tsx'
import { LazyBlock } from '../elements/LazyBlock.tsx'

const HighlightedCode = onDemand(async () => (await import('./HighlightedCode.tsx')).HighlightedCode)

interface MarkdownCodeBlockProps {
  /** Contains the language, such as "language-js". */
  className?: string
  source: string
}

export function MarkdownCodeBlock({ className, source }: MarkdownCodeBlockProps) {
  const code = source.replace(/\n$/, '')
  return (
    <div className="code-frame">
      <CopyButton content={code} size={16} />
      <LazyBlock source={code}>
        <HighlightedCode className={className} source={code} />
      </LazyBlock>
    </div>
  )
}
