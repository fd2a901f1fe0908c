const mostLines = 500

const signOf = (line: string) => {
  if (line.startsWith('+') && !line.startsWith('+++')) return 'added'
  return line.startsWith('-') && !line.startsWith('---') ? 'removed' : undefined
}

/** Shows a file's diff. */
export const DiffView = ({ value }: { value: string }) => (
  <div className="agent-diff">
    <div>
      {value
        .trimEnd()
        .split('\n')
        .slice(0, mostLines)
        .map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines never move
          <div key={index} data-sign={signOf(line)}>
            {line || ' '}
          </div>
        ))}
    </div>
  </div>
)
