/** Random numbers from 0 to 1, the same at every run: a change of the picture then only shows what was changed. */
export function seededRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state * 48_271) % 2_147_483_647
    return state / 2_147_483_647
  }
}
