import { memo, useEffect } from 'react'
import { CosmosScene } from './scenes/CosmosScene.tsx'
import { CrtScene } from './scenes/CrtScene.tsx'
import { InkScene } from './scenes/InkScene.tsx'
import { IslandScene } from './scenes/IslandScene.tsx'
import { PixelScene } from './scenes/PixelScene.tsx'
import { StarMap } from './scenes/StarMap.tsx'
import { loadSkinFonts } from './skinFonts.ts'
import type { WalkSkin } from './walkSkins.ts'

/** The background of the walk. Every scene is there at all times, and shown under its own skin. */
export const SkinScene = memo(function SkinScene({ skin }: { skin: WalkSkin }) {
  useEffect(() => void loadSkinFonts(skin), [skin])
  return (
    <div className="skin-scene" aria-hidden="true">
      <StarMap />
      <i className="skin-glow" />
      <i className="skin-glow" />
      <IslandScene />
      <CosmosScene />
      <InkScene />
      <PixelScene />
      <div className="scene scene-garden" />
      <CrtScene />
    </div>
  )
})
