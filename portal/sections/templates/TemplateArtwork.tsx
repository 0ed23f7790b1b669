import type { ComponentType } from 'react'
import { repeat } from '#kit/loading/skeletonShapes.tsx'
import type { ArtworkKind } from './artworkKind.ts'
import { Bar, Column, DARK, Dot, FigureTiles, Level, Row, Stroke, Tile } from './artworkShapes.tsx'

const BanksArtwork = () => (
  <>
    <FigureTiles count={4} />
    <Row className="flex-1 gap-2.5">
      <Row className="flex-2 self-stretch">
        {[48, 72, 36, 86, 62, 78, 54].map((height) => (
          <Row key={height} className="flex-1 gap-px self-stretch">
            <Bar height={height} className="bg-ok/70" />
            <Bar height={Math.max(22, height - 20)} className="bg-bad/55" />
          </Row>
        ))}
      </Row>
      <Column>
        {[78, 52, 30].map((filled) => (
          <div key={filled} className="space-y-0.5">
            <Stroke width={40} />
            <Level filled={filled} />
          </div>
        ))}
      </Column>
    </Row>
  </>
)

const InvoicingArtwork = () => (
  <Row className="flex-1 gap-3">
    <Column className="flex-3">
      {repeat(4, (row) => (
        <Row>
          <Dot className={['bg-ok', 'bg-warn'][row]} />
          <Stroke className="flex-1" />
          <Stroke width={20} className={DARK} />
        </Row>
      ))}
    </Column>
    <Tile className="flex flex-2 flex-col gap-1.5 self-stretch p-2">
      <Row>
        <Stroke className="size-3 rounded-xs bg-accent" />
        <Stroke width={45} className={DARK} />
      </Row>
      {[90, 74, 82].map((width) => (
        <Stroke key={width} width={width} />
      ))}
      <div className="mt-auto border-ink/14 border-t pt-1.5">
        <Stroke width={40} className="ml-auto bg-ink/70" />
      </div>
    </Tile>
  </Row>
)

const MailArtwork = () => (
  <Row className="flex-1 gap-2.5">
    <Column className="flex-2">
      {repeat(3, (row) => (
        <Tile className={`space-y-1 ${row ? 'bg-transparent' : 'bg-accent/14'}`}>
          <Stroke width={55} className={row ? DARK : 'bg-accent/70'} />
          <Stroke width={90} />
        </Tile>
      ))}
    </Column>
    <Tile className="flex flex-3 flex-col gap-1.5 self-stretch p-2">
      <Stroke width={55} className={DARK} />
      <Stroke width={92} />
      <Stroke width={74} />
      <Row className="mt-auto justify-end">
        <Stroke width={22} className="h-2.5" />
        <Stroke width={28} className="h-2.5 bg-ink/70" />
      </Row>
    </Tile>
  </Row>
)

const StockArtwork = () => (
  <>
    <FigureTiles count={3} />
    <Column>
      {[82, 56, 24].map((filled, row) => (
        <Row key={filled}>
          <Stroke className="size-2.5 rounded-xs" />
          <Stroke width={32} className="mr-3" />
          <Level filled={filled} className={row === 2 ? 'bg-warn' : undefined} />
        </Row>
      ))}
    </Column>
  </>
)

const PointOfSaleArtwork = () => (
  <Row className="flex-1 gap-2.5">
    <div className="grid flex-3 grid-cols-2 gap-1.5 self-stretch">
      {repeat(4, () => (
        <Tile className="flex flex-col justify-between">
          <Stroke className="size-3 rounded-xs bg-accent/30" />
          <Stroke width={65} />
        </Tile>
      ))}
    </div>
    <Tile className="flex flex-2 flex-col gap-1.5 self-stretch p-2">
      <Stroke width={88} />
      <Stroke width={62} />
      <Stroke className="mt-auto h-3 rounded-sm bg-ink/70" />
    </Tile>
  </Row>
)

const PurchasesArtwork = () => (
  <>
    <FigureTiles count={3} />
    <Column>
      {repeat(3, (row) => (
        <Row>
          <Stroke width={12} className="h-2 rounded-xs bg-accent/25" />
          <Stroke width={40} />
          <Dot className={`ml-auto ${row ? 'bg-ok' : 'bg-warn'}`} />
          <Stroke width={16} className={DARK} />
        </Row>
      ))}
    </Column>
  </>
)

const LEDGER_LINE = 'grid grid-cols-[4fr_1fr_1fr] gap-3'

const BooksArtwork = () => (
  <Tile className="flex flex-1 flex-col justify-between p-2">
    <div className={`${LEDGER_LINE} border-ink/14 border-b pb-1.5`}>
      {[30, 70, 70].map((width, column) => (
        <Stroke key={column} width={width} className="bg-accent/65" />
      ))}
    </div>
    {[70, 62, 54, 46].map((width, row) => (
      <div key={width} className={LEDGER_LINE}>
        <Stroke width={width} className={row % 2 ? 'ml-2' : undefined} />
        <Stroke className={DARK} />
        <Stroke />
      </div>
    ))}
  </Tile>
)

const CalendarArtwork = () => (
  <div className="grid flex-1 grid-cols-7 grid-rows-3 gap-1">
    {repeat(21, (cell) => {
      const highlighted = cell === 4 || cell === 11
      return (
        <Tile className={`flex flex-col justify-between p-1 ${highlighted ? 'bg-accent/14' : ''}`}>
          <Stroke width={35} />
          {(highlighted || cell === 16) && <Stroke className={highlighted ? 'bg-accent' : 'bg-warn'} />}
        </Tile>
      )
    })}
  </div>
)

const DashboardArtwork = () => (
  <>
    <FigureTiles count={3} />
    <Row className="flex-1">
      {[38, 64, 52, 84, 70, 92, 60, 76].map((height, bar) => (
        <Bar key={height} height={height} className={bar === 5 ? 'bg-accent' : 'bg-accent/22'} />
      ))}
    </Row>
  </>
)

const BODIES: Record<ArtworkKind, ComponentType> = {
  bancos: BanksArtwork,
  facturacion: InvoicingArtwork,
  correo: MailArtwork,
  stock: StockArtwork,
  pos: PointOfSaleArtwork,
  compras: PurchasesArtwork,
  libros: BooksArtwork,
  calendario: CalendarArtwork,
  cobros: DashboardArtwork,
  impuestos: DashboardArtwork,
  tablero: DashboardArtwork,
}

/** A small drawing that suggests what a page contains. It loads no data. */
export function TemplateArtwork({ kind }: { kind: ArtworkKind }) {
  const Body = BODIES[kind]
  return (
    <div aria-hidden="true" className="h-37 rounded-control bg-page px-5 py-3.5">
      <div className="mx-auto flex h-full max-w-80 flex-col rounded-compact bg-surface shadow-card">
        <Row className="h-4.5 shrink-0 gap-1 border-b px-2">
          <Dot />
          <Dot />
          <Stroke width={20} className={`ml-1 ${DARK}`} />
          <Stroke width={10} className="ml-auto h-1.5 bg-accent/30" />
        </Row>
        <div className="flex min-h-0 flex-1 flex-col gap-1.5 p-2">
          <Body />
        </div>
      </div>
    </div>
  )
}
