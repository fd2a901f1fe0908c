import { memo, type ReactNode } from 'react'
import { sectionId } from './useActiveGroup.ts'

/** Pixels that a heading takes, with the room around it. */
export const headingHeight = 56

interface TimelineSectionProps {
  /** The group's key. */
  day: string
  label: string
  count: number
  /** Of its cards, in pixels. */
  height: number
  /** The cards, while they are near enough. */
  children?: ReactNode
}

/** The notes of one day or week, below its name. */
export const TimelineSection = memo(function TimelineSection(props: TimelineSectionProps) {
  const { day, label, count, height, children } = props
  return (
    <section id={sectionId(day)} className="timeline-section" data-timeline-key={day}>
      <h2 style={{ height: headingHeight }}>
        <span className="timeline-dot" />
        {label} <span className="timeline-count">{count}</span>
      </h2>
      {children ?? <div style={{ height }} />}
    </section>
  )
})
