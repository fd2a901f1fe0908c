import { cleanupSemantic, makeDiff } from '@sanity/diff-match-patch'

interface DiffRequest {
  id: number
  before: string
  after: string
}

/** Seconds, after which the rest counts as changed. */
const timeout = 0.8

self.onmessage = ({ data: { id, before, after } }: MessageEvent<DiffRequest>) => {
  const runs = cleanupSemantic(makeDiff(before, after, { checkLines: true, timeout }))
  self.postMessage({ id, runs })
}
