/** None to load: the package registers its fonts before the first script runs, see app.config.ts. */
export const appFontSources: Record<string, number> = {}
