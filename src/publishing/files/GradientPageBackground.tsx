import './gradientPage.css'
import type { ReactNode } from 'react'

/** Fills the window with colours that move slowly, and centres the page on them. */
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
