import type { BlogColorMode } from '../../contracts/publishing/blog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'

interface BlogColorToggleProps {
  value: BlogColorMode
  onChange: (mode: BlogColorMode) => void
}

export function BlogColorToggle({ value, onChange }: BlogColorToggleProps) {
  const { t } = useTranslation()
  const isDark = value === 'dark'
  return (
    <IconButton
      icon={isDark ? 'tabler:sun' : 'tabler:moon'}
      aria-label={t(isDark ? 'blog-to-light' : 'blog-to-dark')}
      tooltip={isDark ? 'read-in-light' : 'read-in-dark'}
      containerSize={40}
      onClick={() => onChange(isDark ? 'light' : 'dark')}
    />
  )
}
