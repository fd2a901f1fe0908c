/*
 * Lets the user pick a skin from a dropdown and hands the choice to `onChange`. A click first
 * starts loading the skin's fonts. With reduced motion the skin then goes to `onChange` at once;
 * otherwise the choice is kept in state, which mounts `SkinChange`. That circle calls back twice:
 * when it has grown, to apply the skin, and when it has faded, to clear the state and unmount
 * itself.
 */
import { type MouseEvent, useState } from 'react'
import { prefersReducedMotion } from '../../../platform/prefersReducedMotion.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { preloadSkin } from './preloadSkin.ts'
import { type Change, SkinChange } from './SkinChange.tsx'
import { useSkinLook } from './useSkinLook.ts'
import { type WalkSkin, walkSkins } from './walkSkins.ts'

interface SkinMenuProps {
  skin: WalkSkin
  /** Called when the skin is to be applied, also for the one that is in use. */
  onChange: (skin: WalkSkin) => void
}

export function SkinMenu({ skin, onChange }: SkinMenuProps) {
  const { t } = useTranslation()
  const [change, setChange] = useState<Change & { startTime: number }>()

  function choose(next: WalkSkin, { currentTarget }: MouseEvent) {
    // The swatch already has the new skin's look, so its computed style names the fonts to load.
    // Nothing waits for them: the circle's growth gives them time.
    void preloadSkin(next, currentTarget.querySelector('.skin-swatch') ?? currentTarget)
    if (prefersReducedMotion()) return onChange(next)
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    // The circle starts at the entry's centre: left 100 and width 200 give x 200. `startTime`
    // becomes the key, so a second choice during the growth mounts a new circle, and the old one
    // is cancelled before it applies its skin.
    setChange({ skin: next, x: left + width / 2, y: top + height / 2, startTime: performance.now() })
  }

  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger className="walk-menu-button">
          <Icon icon="tabler:palette" width={16} />
          <span>{t(skin.name)}</span>
          <Icon icon="tabler:chevron-down" width={14} />
        </DropdownMenuTrigger>
        <DropdownMenuContent className="skin-menu" align="start">
          <DropdownMenuRadioGroup value={skin.id}>
            {walkSkins.map((entry) => (
              <DropdownMenuRadioItem
                key={entry.id}
                value={entry.id}
                closeOnClick
                onClick={(event) => choose(entry, event)}
              >
                <Swatch skin={entry} />
                <span className="skin-menu-text">
                  <span>{t(entry.name)}</span>
                  <small>{t(entry.description)}</small>
                </span>
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuContent>
      </DropdownMenu>
      {change && (
        <SkinChange
          key={change.startTime}
          {...change}
          onApply={() => onChange(change.skin)}
          onEnd={() => setChange(undefined)}
        />
      )}
    </>
  )
}

function Swatch({ skin }: { skin: WalkSkin }) {
  const { className, ...look } = useSkinLook(skin)
  return <span {...look} className={`skin-swatch ${className}`} aria-hidden="true" />
}
