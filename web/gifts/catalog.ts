/*
 * Binds the core's shop catalog to this site's way of fetching it.
 */
import { fetchCatalog } from '#core/gifts/api.ts'
import { shopCatalog } from '#core/gifts/own-catalog.ts'

export const { catalog, atShownPrice } = shopCatalog(fetchCatalog)
