import { Icon } from '../../ui/icons/Icon.tsx'
import type { SourceWithIcon } from './importSources.ts'

export function ImportSourceIcon({ source, size }: { source: SourceWithIcon | undefined; size: number }) {
  if (!source) return null
  if (source.picture) {
    return <img src={source.picture} alt="" width={size} height={size} className="object-contain" />
  }
  return (
    <span className="inline-flex" style={{ color: source.color }}>
      <Icon icon={source.icon} width={size} />
    </span>
  )
}
