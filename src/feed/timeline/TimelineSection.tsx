import type { ReactNode, Ref } from 'react'

/** Pixels that a heading takes, with the room around it. */
export const headingHeight = 56

interface TimelineSectionProps {
  ref: Ref<HTMLElement>
  /** The group's key. */
  day: string
  label: string
  count: number
  /** Where its cards begin, in pixels from the top of the timeline. */
  top: number
  children: ReactNode
}

/** The notes of one day or week, below its name. */
export const TimelineSection = ({ ref, day, label, count, top, children }: TimelineSectionProps) => (
  <section
    ref={ref}
    id={`timeline-group-${day}`}
    className="timeline-section"
    style={{ top: top - headingHeight }}
    data-timeline-key={day}
  >
    <h2 style={{ height: headingHeight }}>
      <span className="timeline-dot" />
      {label} <span className="timeline-count">{count}</span>
    </h2>
    {children}
  </section>
)
