import type { CSSProperties } from 'react'

export interface IconLook {
  width?: number | string
  height?: number | string
  color?: string
  className?: string
  style?: CSSProperties
}

/** Adds the unit to a plain number, which browsers ignore otherwise. */
export const toCssSize = (size: number | string) =>
  typeof size === 'string' && /^\d+(\.\d+)?$/.test(size) ? `${size}px` : size

/** Sets no size where a class sets it: the inline style would override the class. */
export function iconStyle(look: IconLook, rotation: number): CSSProperties {
  const { width = 24, height = width, color, className = '', style } = look
  const sizedBy = (prefix: string) =>
    className.split(/\s+/).some((token) => token.startsWith('size-') || token.startsWith(prefix))
  return {
    ...style,
    ...(color !== undefined && { color }),
    ...(!sizedBy('w-') && { width: toCssSize(width) }),
    ...(!sizedBy('h-') && { height: toCssSize(height) }),
    ...(rotation !== 0 && { transform: `rotate(${rotation}deg)` }),
  }
}
