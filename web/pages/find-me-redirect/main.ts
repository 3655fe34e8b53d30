// Older links lead here. Whatever they ask for goes along, and the way back doesn't come by again.
const { search } = location
location.replace(`/explorer/${search}${search ? '&' : '?'}mode=findme`)
