import { useEffect } from 'react'
import { loadSkinFonts } from './skinFonts.ts'
import type { WalkSkin } from './walkSkins.ts'

/** The background of the walk. Every scene is there at all times, and shown under its own skin. */
export function SkinScene({ skin }: { skin: WalkSkin }) {
  useEffect(() => void loadSkinFonts(skin), [skin])
  return (
    <div className="skin-scene" aria-hidden="true">
      <i className="skin-dots" />
      <i className="skin-glow" />
      <i className="skin-glow" />
    </div>
  )
}
