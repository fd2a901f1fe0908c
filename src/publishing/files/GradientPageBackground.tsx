import './gradientPage.css'
import type { ReactNode } from 'react'
import { gradientLook } from './gradientLook.ts'

interface GradientPageBackgroundProps {
  /** An address whose query describes another gradient. */
  look?: string
  /** For the built-in gradient. */
  isStill?: boolean
  children: ReactNode
}

/** Full-page animated gradient with centred content. */
export function GradientPageBackground({ look, isStill = false, children }: GradientPageBackgroundProps) {
  const gradient = look ? gradientLook(look) : { style: undefined, isStill }
  return (
    <main className="gradient-page" style={gradient.style}>
      <div className="gradient-page-colours" aria-hidden data-still={gradient.isStill || undefined}>
        <div>
          <i />
          <i />
          <i />
        </div>
      </div>
      {children}
    </main>
  )
}
