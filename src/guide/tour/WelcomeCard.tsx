import type { tourCaptions } from './tourCaptions.ts'

type Captions = (typeof tourCaptions)['en']

/** Needs no click handlers: `useTourInput` handles all clicks. */
export const WelcomeCard = ({ captions }: { captions: Captions }) => (
  <div className="tour-welcome" dir="ltr">
    <button type="button" data-tour-exit className="tour-cross" aria-label={captions.exitButton}>
      ×
    </button>
    <h2>{captions.title}</h2>
    <p>{captions.intro}</p>
    <small>
      {captions.start}
      <span className="pointer-coarse:hidden">
        {' '}
        · {captions.exitByKey} · {captions.byKey}
      </span>
    </small>
  </div>
)
