import { TemplateArtwork } from './TemplateArtwork.tsx'

const KINDS = ['bancos', 'facturacion', 'correo', 'stock', 'pos', 'compras', 'libros', 'calendario', 'tablero'] as const

export const EveryDrawing = () => (
  <div className="grid gap-4 sm:grid-cols-3">
    {KINDS.map((kind) => (
      <TemplateArtwork key={kind} kind={kind} />
    ))}
  </div>
)
