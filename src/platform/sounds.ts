/** Pauses all that can be heard, except for one element. Moving pictures, such as companions, are muted videos. */
export function pauseSounds(except?: HTMLMediaElement) {
  for (const media of document.querySelectorAll<HTMLMediaElement>('audio, video')) {
    if (media !== except && !media.muted) media.pause()
  }
}

/** Songs, recordings and videos have players of their own, and would sound together: what starts last goes on alone. */
export function playOneSoundAtATime() {
  const onPlay = ({ target }: Event) => {
    if (target instanceof HTMLMediaElement && !target.muted) pauseSounds(target)
  }
  document.addEventListener('play', onPlay, { capture: true })
}
