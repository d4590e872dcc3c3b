# Most of a file's build time goes into the headers that it includes. So what nearly all files need
# is compiled once for the floors below the product, and once for the product itself: no more often,
# since each result takes about 100 MB of disk. Nothing of a floor itself stands here: a change to
# such a header would rebuild all of it.
set(standard <algorithm> <array> <cmath> <functional> <map> <memory> <optional> <span> <string>
             <vector>)

target_precompile_headers(foundation PRIVATE ${standard})
foreach(floor objects people framework database application)
  target_precompile_headers(${floor} REUSE_FROM foundation)
endforeach()

target_precompile_headers(shell PRIVATE ${standard} framework/foundation/arrays.h
                          framework/foundation/file_spec.h framework/foundation/string.h
                          framework/controls/on_screen/sob_buttons.h
                          framework/media/screens/sob_screen.h framework/platform/application.h
                          maker/application/orb_app.h data/database/progress_database.h)
foreach(floor typing printing pages lessons activities teacher journal reports product importer)
  target_precompile_headers(${floor} REUSE_FROM shell)
endforeach()
