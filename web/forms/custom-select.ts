import CustomSelect from './CustomSelect.vue'

window.CustomSelectComponent = CustomSelect
