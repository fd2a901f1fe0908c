import { parentPort, workerData } from 'node:worker_threads'
import { readPage } from './readPage.ts'

parentPort?.postMessage(readPage(workerData.html, workerData.address))
