import type { BlogColorMode } from '../../contracts/publishing/blog.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'

interface BlogColorToggleProps {
  value: BlogColorMode
  onChange: (mode: BlogColorMode) => void
}

export function BlogColorToggle({ value, onChange }: BlogColorToggleProps) {
  const isDark = value === 'dark'
  return (
    <IconButton
      icon={isDark ? 'tabler:sun' : 'tabler:moon'}
      aria-label={isDark ? '切换到浅色博客' : '切换到暗色博客'}
      tooltip={isDark ? '浅色阅读' : '暗色阅读'}
      containerSize={40}
      onClick={() => onChange(isDark ? 'light' : 'dark')}
    />
  )
}
