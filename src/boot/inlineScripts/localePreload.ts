import { detectLanguage, hasTexts, showLanguage, translationUrl } from '../../texts/language.ts'

// Runs in the head of the page, so that the texts load in parallel with the code.
const detected = detectLanguage()
const language = hasTexts(detected) ? detected : 'en'
showLanguage(language)

const link = document.createElement('link')
link.rel = 'preload'
link.as = 'fetch'
link.crossOrigin = 'anonymous'
link.href = translationUrl(language)
document.head.append(link)
