import { type ReactNode, useState } from 'react'
import { Icon } from '../ui/icons/Icon.tsx'
import { bottomBarIndicator, sidebarIndicator } from './indicators.ts'
import { type IndicatorMode, useIndicator } from './useIndicator.ts'

const items = [
  { label: 'Quenzo', icon: 'tabler:bolt' },
  { label: 'Notes', icon: 'tabler:notes' },
  { label: 'Tags', icon: 'tabler:tag' },
  { label: 'Settings', icon: 'tabler:settings' },
]

/** Compares the marker of the application's navigation with a liquid one. */
export function NavigationStudy() {
  const [mode, setMode] = useState<IndicatorMode>('liquid')
  return (
    <section className="lab-study">
      <header>
        <span className="lab-kicker">Motion study · 02</span>
        <h1>Navigation selection</h1>
        <p>Compare Quenzo's settled selection frame with a restrained liquid handoff.</p>
        <IndicatorModeToggle mode={mode} onChange={setMode} />
      </header>
      <div className="lab-pair">
        <StudyCard
          eyebrow="Desktop"
          title="Sidebar selection"
          description="The active frame stretches vertically only while changing destination."
        >
          <SidebarIndicatorDemo mode={mode} />
        </StudyCard>
        <StudyCard
          eyebrow="Mobile"
          title="Bottom navigation"
          description="A soft trailing body follows the selected icon, then disappears into the frame."
        >
          <BottomNavIndicatorDemo mode={mode} />
        </StudyCard>
      </div>
    </section>
  )
}

interface StudyCardProps {
  eyebrow: string
  title: string
  description: string
  children: ReactNode
}

const StudyCard = ({ eyebrow, title, description, children }: StudyCardProps) => (
  <article className="lab-card">
    <span className="lab-kicker">{eyebrow}</span>
    <h2>{title}</h2>
    <p>{description}</p>
    <div className="lab-stage">{children}</div>
  </article>
)

const modes = [
  { mode: 'original', label: 'Original' },
  { mode: 'liquid', label: 'Liquid' },
] as const

interface IndicatorModeToggleProps {
  mode: IndicatorMode
  onChange: (mode: IndicatorMode) => void
}

const IndicatorModeToggle = ({ mode, onChange }: IndicatorModeToggleProps) => (
  // biome-ignore lint/a11y/useSemanticElements: no form
  <div role="group" aria-label="Indicator style" className="lab-toggle">
    {modes.map((option) => (
      <button
        key={option.mode}
        type="button"
        aria-pressed={option.mode === mode}
        onClick={() => onChange(option.mode)}
      >
        {option.label}
      </button>
    ))}
  </div>
)

function SidebarIndicatorDemo({ mode }: { mode: IndicatorMode }) {
  const { current, choose, indicatorProps } = useIndicator(sidebarIndicator, mode)
  return (
    <nav className="lab-sidebar" aria-label="Sidebar indicator experiment">
      <span {...indicatorProps} />
      {items.map(({ label, icon }, index) => (
        <button
          key={label}
          type="button"
          aria-current={index === current ? 'page' : undefined}
          onClick={() => choose(index)}
        >
          <Icon icon={icon} width={19} />
          {label}
        </button>
      ))}
    </nav>
  )
}

function BottomNavIndicatorDemo({ mode }: { mode: IndicatorMode }) {
  const { current, choose, indicatorProps } = useIndicator(bottomBarIndicator, mode)
  return (
    <div className="lab-phone">
      <span className="lab-bar" />
      <span className="lab-bar" />
      <span className="lab-bar" />
      <nav aria-label="Mobile bottom navigation indicator experiment">
        <span {...indicatorProps} />
        {items.map(({ label, icon }, index) => (
          <button
            key={label}
            type="button"
            aria-label={label}
            aria-current={index === current ? 'page' : undefined}
            data-raised={(mode === 'liquid' && index === current) || undefined}
            onClick={() => choose(index)}
          >
            <Icon icon={icon} width={21} />
          </button>
        ))}
      </nav>
    </div>
  )
}
