import { formatNumber } from '../../texts/formatNumber.ts'

const mostLines = 500

const signOf = (line: string) => {
  if (line.startsWith('+') && !line.startsWith('+++')) return 'added'
  return line.startsWith('-') && !line.startsWith('---') ? 'removed' : undefined
}

/** Shows a file's diff: its first lines, and how many there are. */
export function DiffView({ value }: { value: string }) {
  const lines = value.trimEnd().split('\n')
  return (
    <div className="agent-diff">
      <div>
        {lines.slice(0, mostLines).map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines never move
          <div key={index} data-sign={signOf(line)}>
            {line || ' '}
          </div>
        ))}
        {lines.length > mostLines && <div>… ({formatNumber(lines.length)})</div>}
      </div>
    </div>
  )
}
