import './models.css'
import { type Mark, modelMark, openaiMark, providerMark } from './marks.ts'

interface ProviderIconProps {
  provider: string
  /** Its first letter is shown for a provider without a logo. */
  fallbackLabel?: string
}

export function ProviderIcon({ provider, fallbackLabel }: ProviderIconProps) {
  const mark = provider.toLowerCase() === 'custom' && fallbackLabel ? undefined : providerMark(provider)
  if (mark || !fallbackLabel) return <BrandMark mark={mark ?? openaiMark} />
  const [letter = '?'] = fallbackLabel.trim()
  return (
    <span aria-hidden="true" className="brand-letter">
      {letter}
    </span>
  )
}

export const ModelIcon = ({ modelName }: { modelName: string }) => <BrandMark mark={modelMark(modelName)} />

function BrandMark({ mark: { url, isPlain } }: { mark: Mark }) {
  if (!isPlain) return <img src={url} alt="" className="brand-mark" />
  return <span aria-hidden="true" className="brand-mark is-plain" style={{ maskImage: `url("${url}")` }} />
}
