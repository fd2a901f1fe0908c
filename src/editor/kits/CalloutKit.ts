import { CalloutPlugin } from '@platejs/callout/react'
import { CalloutElement } from '../elements/CalloutElement.tsx'

export const CalloutKit = [CalloutPlugin.withComponent(CalloutElement)]
