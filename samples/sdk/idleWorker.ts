// The worker of an App that has views alone: each release needs one, and the host waits for its answer.
import { runApp } from './runApp.ts'

runApp({})
