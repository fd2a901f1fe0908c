import './gradientPage.css'
import type { ReactNode } from 'react'

/** Full-page animated gradient with centred content. */
export const GradientPageBackground = ({ children }: { children: ReactNode }) => (
  <main className="gradient-page">
    <div className="gradient-page-colours" aria-hidden>
      <i />
      <i />
      <i />
    </div>
    {children}
  </main>
)
