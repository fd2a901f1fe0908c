import './lab.css'
import { ScrollArea } from '../ui/controls/scrollArea/ScrollArea.tsx'
import { DemoFrame } from './DemoFrame.tsx'
import { MergeFieldDemo } from './MergeFieldDemo.tsx'
import { NavigationStudy } from './NavigationStudy.tsx'
import { SpeedDialDemo } from './SpeedDialDemo.tsx'
import { TaffyPullDemo } from './TaffyPullDemo.tsx'

/** A study of motion. Nothing here reads or writes data. */
export default function LiquidLabPage() {
  return (
    <ScrollArea fixMobileTopBar className="lab h-full">
      <div className="lab-page">
        <header className="lab-hero">
          <span className="lab-kicker">Motion study · 01</span>
          <h1>Liquid Lab</h1>
          <p>
            Three small studies in surface tension: pull an edge, split a body, then merge a selection. One
            SVG filter melts the shapes: it blurs them, and makes their edges hard again.
          </p>
          <a href="/liquid-lab.svg" target="_blank" rel="noreferrer">
            View reference source <span aria-hidden="true">↗</span>
          </a>
        </header>
        <div className="lab-demos">
          <DemoFrame
            index="01"
            eyebrow="Shared grab gesture"
            title="Taffy pull"
            description="Six beads taper into a liquid finger, then spring home with the body."
            stage={<TaffyPullDemo />}
          />
          <DemoFrame
            index="02"
            eyebrow="Metaball separation"
            title="Speed dial"
            description="One body breaks into three useful droplets without losing its visual origin."
            stage={<SpeedDialDemo />}
          />
          <DemoFrame
            index="03"
            eyebrow="Multi-select geometry"
            title="Merge field"
            description="Adjacent choices weld into one continuous selection instead of stacking pills."
            stage={<MergeFieldDemo />}
          />
        </div>
        <NavigationStudy />
        <footer className="lab-notes">
          <span>SVG blur → alpha threshold</span>
          <span>Spring: 0.5s · bounce 0.2</span>
          <span>Reduced motion supported</span>
        </footer>
      </div>
    </ScrollArea>
  )
}
