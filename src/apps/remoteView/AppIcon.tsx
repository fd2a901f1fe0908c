import { createElement, type ReactNode, useId, useMemo } from 'react'
import type { ArtifactResource } from '../release/ArtifactResourceCache.ts'
import { type IconPart, type SafeIcon, safeIconSvg } from './safeIconSvg.ts'

interface AppIconProps {
  resource: ArtifactResource | undefined
  size?: 'sm' | 'md' | 'lg'
  /** Without a label, the icon is hidden from screen readers. */
  label?: string
}

const drawPart = ({ name, attributes, children }: IconPart, key: number): ReactNode =>
  createElement(
    name,
    { ...attributes, key },
    ...children.map((child, index) => (typeof child === 'string' ? child : drawPart(child, index))),
  )

/** Renders the content of an icon's svg element. */
export const drawIcon = ({ parts }: SafeIcon) => parts.map(drawPart)

/** An icon from an App's release, or a placeholder. */
export function AppIcon({ resource, size = 'md', label }: AppIconProps) {
  const id = useId()
  const icon = useMemo(
    () => (resource?.kind === 'svg' ? safeIconSvg(resource, `${id}-`) : undefined),
    [resource, id],
  )
  const access = label === undefined ? { 'aria-hidden': true } : { role: 'img', 'aria-label': label }
  if (!icon) {
    return (
      <span className="quenzo-remote-missing-icon" {...access}>
        ◇
      </span>
    )
  }
  return (
    // biome-ignore lint/a11y/noSvgWithoutTitle: it has a label or is hidden
    <svg className="quenzo-remote-icon" viewBox={icon.viewBox} data-ui-icon-size={size} {...access}>
      {drawIcon(icon)}
    </svg>
  )
}
