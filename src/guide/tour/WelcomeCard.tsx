import type { tourCaptions } from './tourCaptions.ts'

type Captions = (typeof tourCaptions)['en']

/** Its clicks are handled by the tour, like all others. */
export const WelcomeCard = ({ captions }: { captions: Captions }) => (
  <div className="tour-welcome" dir="ltr">
    <button type="button" data-tour-exit className="tour-cross" aria-label={captions.exitButton}>
      ×
    </button>
    <h2>{captions.title}</h2>
    <p>{captions.intro}</p>
    <small>{captions.start}</small>
  </div>
)
