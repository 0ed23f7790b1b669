export type LatestNovedad = { title: string; summary: string; items: string[] }

export async function latestNovedad(language: string): Promise<LatestNovedad> {
  const { NOVEDADES, textoDeNovedad } = await import('#release-notes/novedades.ts')
  const { titulo, resumen, items } = textoDeNovedad(NOVEDADES[0], language)
  return { title: titulo, summary: resumen, items }
}
