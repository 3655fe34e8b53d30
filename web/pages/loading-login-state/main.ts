import { mountPage } from '#web/lib/mount.ts'
import LoadingLoginStatePage from './LoadingLoginStatePage.vue'

mountPage(LoadingLoginStatePage)
