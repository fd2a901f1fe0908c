import type { ReactNode } from 'react'

interface DemoFrameProps {
  index: string
  eyebrow: string
  title: string
  description: string
  stage: ReactNode
}

export const DemoFrame = ({ index, eyebrow, title, description, stage }: DemoFrameProps) => (
  <article className="lab-card">
    <header>
      <span className="lab-index">{index}</span>
      <span className="lab-kicker">{eyebrow}</span>
    </header>
    <div className="lab-stage">{stage}</div>
    <h2>{title}</h2>
    <p>{description}</p>
  </article>
)
