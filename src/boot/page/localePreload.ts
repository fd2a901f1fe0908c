import { detectLanguage, shippedLanguages, translationUrl } from '../../texts/language.ts'

// Runs in the page's head, so that the texts load beside the code instead of after it.
const detected = detectLanguage()
const language = detected === 'vi' ? 'en' : detected
document.documentElement.lang = language

const link = document.createElement('link')
link.rel = 'preload'
link.as = 'fetch'
link.crossOrigin = 'anonymous'
link.href = translationUrl(shippedLanguages.includes(language) ? language : 'en')
document.head.append(link)
