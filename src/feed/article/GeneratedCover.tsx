import { useTranslation } from '../../texts/useTranslation.ts'
import { coverLabel } from './coverLabel.ts'
import { generatedCoverStyles } from './generatedCoverStyles.ts'

interface GeneratedCoverProps {
  /** Chooses the cover. */
  seed: number
  title: string
  createdAt: Date | string | number | null | undefined
}

/** The one that says the title instead of a number. */
const titled = 4

const firstWords = (title: string) => title.trim().split(/\s+/, 4).join(' ')

export function GeneratedCover({ seed, title, createdAt }: GeneratedCoverProps) {
  const { t } = useTranslation()
  const variant = seed % generatedCoverStyles.length
  const style = generatedCoverStyles[variant]
  if (!style) return null
  const { a, b, pattern, label, textAlign, decorations } = style
  const [number, year] = coverLabel(seed, createdAt)
  const background = `${pattern(style)}, linear-gradient(145deg, ${a}, ${b})`
  return (
    <div aria-hidden="true" className="generated-cover" style={{ background }}>
      {decorations.map((decoration) => (
        <span key={decoration} data-decoration={decoration} />
      ))}
      <span
        className="cover-label"
        data-titled={variant === titled || undefined}
        style={{ placeSelf: label.join(' '), textAlign }}
      >
        {variant === titled ? (
          firstWords(title) || t('untitled')
        ) : (
          <>
            {number}
            <i>/</i>
            {year}
          </>
        )}
      </span>
    </div>
  )
}
