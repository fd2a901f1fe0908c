import { runApp } from './runApp.ts'

// The program of an App whose pages are all views: it says that it is there.
runApp({})
