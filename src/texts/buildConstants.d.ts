/** Changes with the texts in public/locales. Written into the code by the build. */
declare const __BUILD_ID__: string
