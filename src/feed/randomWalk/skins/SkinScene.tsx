import type { WalkSkin } from './walkSkins.ts'

export const SkinScene = ({ skin }: { skin: WalkSkin }) => (
  <div className="walk-scene" aria-hidden="true" data-scene={skin.id} />
)
