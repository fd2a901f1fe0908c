import type { MouseEventHandler } from 'react'
import { chooseIcon } from './chooseIcon.ts'
import { classifyIconName } from './classifyIconName.ts'
import { IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'
import { IconlyFlatIcon } from './IconlyFlatIcon.tsx'
import type { IconLook } from './iconStyle.ts'
import { aiMotionNames } from './iconTables.ts'
import { NavigationIcon } from './NavigationIcon.tsx'

interface IconProps extends IconLook {
  /** An id from any icon collection ("tabler:trash"), a plain word ("language") or a brand id. */
  icon: string
  onClick?: MouseEventHandler<HTMLSpanElement>
  /** Plays the animation when the control around the icon is clicked or hovered. */
  animationTrigger?: 'click' | 'hover'
}

const aiMotion = 'ai-motion:'

export function Icon({ icon, animationTrigger = 'click', ...rest }: IconProps) {
  if (icon.startsWith(aiMotion)) {
    return <AiMotionIcon icon={icon.slice(aiMotion.length)} animationTrigger={animationTrigger} {...rest} />
  }
  const choice = chooseIcon(icon)
  if (!choice) return null

  const shared = { ...rest, sourceIcon: icon, trigger: animationTrigger }
  switch (choice.kind) {
    case 'navigation': {
      const size = Number(rest.width ?? 24)
      return (
        <NavigationIcon name={choice.name} className={rest.className} size={Number.isNaN(size) ? 24 : size} />
      )
    }
    case 'animated': {
      const fallback = <IconlyFlatIcon name={choice.flat} width="100%" />
      return <IconlyAnimatedIcon {...shared} name={choice.name} fallback={fallback} />
    }
    case 'flat':
      return <IconlyFlatIcon {...shared} name={choice.name} animate={choice.animate} />
  }
}

/** An icon of the AI assistant: some have an animation of their own there. */
export function AiMotionIcon({ icon, animationTrigger = 'click', ...rest }: IconProps) {
  const animation = /brain|magic|spark/.test(icon) ? 'ai/sparkles' : aiMotionNames.get(classifyIconName(icon))
  if (/note/i.test(icon) || !animation) {
    return <Icon icon={icon} animationTrigger={animationTrigger} {...rest} />
  }
  return <IconlyAnimatedIcon {...rest} name={animation} sourceIcon={icon} trigger={animationTrigger} />
}
