/*
 * Puts the component on `window`, for code that doesn't import it.
 */
import CustomSelect from '#ui/CustomSelect.vue'

window.CustomSelectComponent = CustomSelect
