import { shopCatalog } from '#core/gifts/own-catalog.ts'
import { fetchCatalog } from './api.ts'

export const { catalog, atShownPrice } = shopCatalog(fetchCatalog)
