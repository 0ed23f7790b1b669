/*
 * Pairs the Spanish names and descriptions of the color themes with their Portuguese wording.
 * Unlike a table of ids with three strings, the Spanish text itself is the key here.
 */
import { defineTexts } from '../translate.ts'

/**
 * Accents, capitals and the final full stop are part of each key: "Océano" leads to "Oceano", but
 * "Oceano" is not a key. Changing a Spanish description therefore means changing its key here as
 * well.
 */
export const themeTexts = defineTexts({
  phrases: {
    BRIVOK: 'BRIVOK',
    'La apariencia original.': 'A aparência original.',
    Océano: 'Oceano',
    'Azules tranquilos y fondos frescos.': 'Azuis tranquilos e fundos frescos.',
    Bosque: 'Floresta',
    'Verdes profundos y tonos naturales.': 'Verdes profundos e tons naturais.',
    Rosa: 'Rosa',
    'Un acento cálido y suave.': 'Um destaque quente e suave.',
    Ámbar: 'Âmbar',
    'Tonos cálidos con acentos tierra.': 'Tons quentes com destaques terrosos.',
    Grafito: 'Grafite',
    'Grises sobrios y detalles neutros.': 'Cinzas sóbrios e detalhes neutros.',
    Neutro: 'Neutro',
    'Grises limpios, bordes finos y un azul sobrio.': 'Cinzas limpos, bordas finas e um azul sóbrio.',
    Oscuro: 'Escuro',
    'Carbón suave, superficies definidas y acentos lavanda.': 'Carvão suave, superfícies definidas e destaques lavanda.',
  },
})
